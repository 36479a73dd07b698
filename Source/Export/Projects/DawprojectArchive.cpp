#include "Projects/DawprojectArchive.h"

#include "Basics/FileReplacement.h"
#include "Projects/XmlText.h"

static juce::String number (double value) { return { value, 6 }; }

/** An element's id: a letter for its kind, and the position of its track. */
static juce::String id (const char* kind, int track) { return kind + juce::String (track); }

/** The end of a track's volume range, which its loudest clip may need to go higher than usual. */
static juce::String highestVolume (const QvxExportPlan& plan, int track)
{
    auto highest = 2.0f;
    for (const auto& clip : plan.clips)
        if (clip.track == track && ! clip.tail)
            highest = std::max (highest, clip.level);
    return highest > 2 ? number (highest) : juce::String ("2");
}

static void addTracks (XmlText& xml, const QvxExportPlan& plan)
{
    for (int i = 0; i < static_cast<int> (plan.tracks.size()); ++i)
    {
        const auto& track = plan.tracks[static_cast<size_t> (i)];
        xml.begin ("Track",
                   { { "id", id ("t", i) }, { "name", track.name }, { "contentType", "audio" }, { "loaded", "true" } });
        xml.begin ("Channel",
                   { { "id", id ("c", i) },
                     { "audioChannels", juce::String (track.channels) },
                     { "role", "regular" },
                     { "destination", "cmaster" } });
        xml.add (
            "Pan",
            { { "id", id ("p", i) }, { "unit", "normalized" }, { "value", "0.5" }, { "min", "0" }, { "max", "1" } });
        xml.add ("Volume",
                 { { "id", id ("v", i) },
                   { "unit", "linear" },
                   { "value", "1" },
                   { "min", "0" },
                   { "max", highestVolume (plan, i) } });
        xml.end();
        xml.end();
    }

    // Some programs refuse a master channel without a track around it.
    xml.begin ("Track",
               { { "id", "tmaster" }, { "name", "Master" }, { "contentType", "audio notes" }, { "loaded", "true" } });
    xml.begin ("Channel", { { "id", "cmaster" }, { "role", "master" }, { "audioChannels", "2" } });
    xml.add ("Volume", { { "id", "vmaster" }, { "unit", "linear" }, { "value", "1" }, { "min", "0" }, { "max", "2" } });
    xml.end();
    xml.end();
}

//==============================================================================
/** The clips of a track that the format can play: it has no way to let one ring out. */
static std::vector<QvxExportPlan::Clip> clipsOf (const QvxExportPlan& plan, int track)
{
    std::vector<QvxExportPlan::Clip> clips;
    std::ranges::copy_if (plan.clips,
                          std::back_inserter (clips),
                          [track] (const auto& clip) { return clip.track == track && ! clip.tail; });
    return clips;
}

static void
    addClip (XmlText& xml, const QvxExportPlan& plan, const QvxExportPlan::Clip& clip, const juce::String& audioId)
{
    const auto source = plan.sourceOf (clip);
    const auto end = std::min (source.lengthSeconds, clip.offsetSeconds + clip.lengthSeconds);

    // The outer clip counts in beats like the arrangement, the inner one in seconds like the file.
    XmlText::Attributes place { { "time", number (clip.startBeats) },
                                { "duration", number (clip.lengthBeats) },
                                { "name", source.name },
                                { "playStart", "0" } };

    if (clip.fadeInSeconds > 0 || clip.fadeOutSeconds > 0)
        place.insert (place.end(),
                      { { "fadeTimeUnit", "seconds" },
                        { "fadeInTime", number (clip.fadeInSeconds) },
                        { "fadeOutTime", number (clip.fadeOutSeconds) } });

    xml.begin ("Clip", place);
    xml.begin ("Clips");
    xml.begin ("Clip",
               { { "time", "0" },
                 { "duration", number (clip.lengthBeats) },
                 { "contentTimeUnit", "seconds" },
                 { "playStart", number (clip.offsetSeconds) },
                 { "playStop", number (end) } });
    xml.begin ("Audio",
               { { "algorithm", "raw" },
                 { "channels", juce::String (source.channels) },
                 { "sampleRate", juce::String (static_cast<int> (source.sampleRate)) },
                 { "duration", number (source.lengthSeconds) },
                 { "id", audioId } });
    xml.add ("File", { { "path", source.path }, { "external", "true" } });
    for (int i = 0; i < 4; ++i)
        xml.end();
}

static void addLane (XmlText& xml, const QvxExportPlan& plan, int track)
{
    const auto clips = clipsOf (plan, track);

    xml.begin ("Lanes", { { "track", id ("t", track) }, { "id", id ("lanes", track) } });
    xml.begin ("Clips", { { "id", id ("clips", track) } });
    for (size_t i = 0; i < clips.size(); ++i)
        addClip (xml, plan, clips[i], id ("a", track) + "_" + juce::String (i));
    xml.end();

    // Clips have no level of their own, so the track's volume changes with them.
    if (std::ranges::any_of (clips, [] (const auto& clip) { return ! juce::approximatelyEqual (clip.level, 1.0f); }))
    {
        xml.begin ("Points", { { "unit", "linear" }, { "timeUnit", "beats" }, { "id", id ("pts", track) } });
        xml.add ("Target", { { "parameter", id ("v", track) } });
        for (const auto& clip : clips)
            xml.add ("RealPoint",
                     { { "time", number (clip.startBeats) },
                       { "value", number (clip.level) },
                       { "interpolation", "hold" } });
        xml.end();
    }
    xml.end();
}

juce::String dawprojectXml (const QvxExportPlan& plan)
{
    if (! plan.valid)
        return {};

    XmlText xml;
    xml.begin ("Project", { { "version", "1.0" } });
    xml.add ("Application", { { "name", "Quorvex" }, { "version", "1.0" } });
    xml.begin ("Transport");
    xml.add ("Tempo",
             { { "unit", "bpm" }, { "value", number (240 / plan.secondsPerBar) }, { "min", "20" }, { "max", "999" } });
    xml.add ("TimeSignature", { { "numerator", "4" }, { "denominator", "4" } });
    xml.end();

    xml.begin ("Structure");
    addTracks (xml, plan);
    xml.end();

    xml.begin ("Arrangement", { { "id", "arrangement" } });
    xml.begin ("Lanes", { { "timeUnit", "beats" }, { "id", "lanes" } });
    for (int i = 0; i < static_cast<int> (plan.tracks.size()); ++i)
        addLane (xml, plan, i);
    xml.end();

    if (! plan.markers.empty())
    {
        xml.begin ("Markers", { { "timeUnit", "beats" }, { "id", "marker" } });
        for (const auto& marker : plan.markers)
            xml.add ("Marker", { { "time", number ((marker.bar - 1) * 4) }, { "name", marker.name } });
        xml.end();
    }
    xml.end();
    xml.end();
    return xml.text();
}

juce::String dawprojectXmlText (const ExportPlanRequest& request) { return dawprojectXml (buildExportPlan (request)); }

juce::String dawprojectMetadataXml (const juce::String& title)
{
    XmlText xml;
    xml.begin ("MetaData");
    xml.addWithText ("Title", title);
    xml.addWithText ("Comment", "Built by Quorvex.");
    xml.end();
    return xml.text();
}

//==============================================================================
static void addEntry (juce::ZipFile::Builder& archive, const juce::String& name, const juce::String& text)
{
    auto content = std::make_unique<juce::MemoryInputStream> (text.toRawUTF8(), text.getNumBytesAsUTF8(), true);
    archive.addEntry (std::move (content), 9, name, juce::Time::getCurrentTime());
}

static juce::String writeArchive (const juce::String& project, const juce::String& metadata, const juce::File& target)
{
    juce::ZipFile::Builder archive;
    addEntry (archive, "project.xml", project);
    addEntry (archive, "metadata.xml", metadata);

    auto begun = false;
    const auto outcome = replaceFile (target,
                                      [&] (auto& stream)
                                      {
                                          begun = true;
                                          return archive.writeToStream (stream, nullptr);
                                      });
    return begun && ! outcome.written ? juce::String ("Could not build the project archive.")
                                      : outcome.errorFor (target);
}

ProjectWriteResult
    writeDawprojectArchive (const QvxExportPlan& plan, const juce::String& title, const juce::File& target)
{
    ProjectWriteResult result;
    result.error =
        plan.valid ? writeArchive (dawprojectXml (plan), dawprojectMetadataXml (title), target) : nothingToExport;
    if (result.error.isNotEmpty())
        return result;

    result.ok = true;
    result.trackCount = static_cast<int> (plan.tracks.size());
    result.clipCount = static_cast<int> (std::ranges::count (plan.clips, false, &QvxExportPlan::Clip::tail));
    result.markerCount = static_cast<int> (plan.markers.size());
    result.warnings = plan.warnings;
    addTailWarnings (plan, result.warnings);
    result.warnings.removeDuplicates (false);
    return result;
}

ProjectWriteResult writeDawprojectFile (const ExportPlanRequest& request, const juce::File& target)
{
    return writeDawprojectArchive (buildExportPlan (request), request.projectName, target);
}
