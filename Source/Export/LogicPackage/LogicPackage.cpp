/*
 * Writes a Logic project into a package folder from an export plan. The steps share the writer's
 * members: clips are filtered, their files probed and then copied or converted, and clips whose
 * files fail are dropped. The project data starts as a template, gets tracks, regions, tempo and
 * markers in memory, and goes to disk last. A step that fails sets the error and ends the run,
 * while smaller losses become warnings. The cancel flag is heeded only while audio is placed.
 */
#include "LogicPackage/LogicPackage.h"

#include "Basics/FileReplacement.h"
#include "Basics/FileTarget.h"
#include "Basics/Placeholders.h"
#include "Logic/LogicPropertyLists.h"
#include "Logic/LogicRegions.h"
#include "Logic/LogicTimeline.h"
#include "Logic/LogicTracks.h"
#include "LogicPackage/LogicClips.h"
#include "LogicPackage/LogicMedia.h"
#include "LogicPackage/LogicTemplates.h"

namespace
{
/** Writes one project. Each step returns false when the project can't be written, and leaves the reason in the result. */
class LogicPackageWriter
{
public:
    LogicPackageWriter (const QvxExportPlan& exportPlan, const juce::File& folder, CancelFlag cancelFlag)
        : plan (exportPlan),
          package (folder),
          cancel (std::move (cancelFlag))
    {
    }

    ProjectWriteResult write();

private:
    using MediaFiles = std::map<juce::File, LogicMediaFile>; ///< by the user's own file

    bool readTemplates();
    bool findSources();
    bool placeAudio();
    bool addTracks();
    void addRegions();
    bool addTimeline();
    bool writeFiles();

    bool fail (const juce::String& reason);
    void keepClipsOf (const MediaFiles& files);
    int projectRate() const;
    tarnik::LogicRegionRequest makeRegion (const LogicClip& kept) const;
    const QvxExportPlan::Track& trackAt (int index) const { return plan.tracks[static_cast<size_t> (index)]; }

    // The plan has to outlive the writer.
    const QvxExportPlan& plan;
    const juce::File package;
    const CancelFlag cancel;
    // Warnings gather here from step to step and reach the caller also when the project fails.
    ProjectWriteResult result;

    tarnik::LogicProjectData project;
    std::vector<LogicClip> clips; ///< those that the project plays
    std::map<int, int> slots; ///< the number of each track in the project, by its place in the plan
    MediaFiles sources; ///< an empty record stands for a file that can't be used
    MediaFiles placed; ///< likewise
};
} // namespace

ProjectWriteResult LogicPackageWriter::write()
{
    // The order matters: findSources asks the template how many tracks it takes, placeAudio needs
    // the sources, and addTracks needs the slots, which are final only after placeAudio.
    if (! readTemplates() || ! findSources() || ! placeAudio() || ! addTracks())
        return result;

    addRegions();
    if (! addTimeline() || ! writeFiles())
        return result;

    result.trackCount = static_cast<int> (slots.size());
    result.ok = true;
    return result;
}

bool LogicPackageWriter::fail (const juce::String& reason)
{
    result.error = reason;
    return false;
}

bool LogicPackageWriter::readTemplates()
{
    project = tarnik::parseProjectData (logicTemplates.oneTrack);
    const auto error = findLogicTemplateError();
    return error.isEmpty() || fail (error);
}

/** Drops the clips whose files can't be used. */
void LogicPackageWriter::keepClipsOf (const MediaFiles& files)
{
    // Each clip's file needs a record here, if only an empty one, since at throws without it.
    std::erase_if (clips, [&] (const LogicClip& kept) { return files.at (kept.file).fileName.isEmpty(); });
    // A track may have lost its last clip, so the slots are numbered anew: when track 2 drops out
    // of 0, 2 and 4, track 4 moves from slot 3 to 2.
    slots = assignTrackSlots (clips);
}

static juce::String unreadableFileWarning (const juce::File& file)
{
    return fillPlaceholders ("Audio file could not be read or converted: FILE", { { "FILE", file.getFileName() } });
}

bool LogicPackageWriter::findSources()
{
    clips = filterLogicClips (plan, result.warnings);
    for (const auto& [clip, file] : clips)
    {
        // Clips may share a file. It is probed once and warned of once, and a failed probe leaves
        // the empty record that keepClipsOf looks for.
        const auto [entry, isNew] = sources.try_emplace (file);
        if (isNew && ! probeLogicMedia (file, entry->second))
            result.warnings.add (unreadableFileWarning (file));
    }
    keepClipsOf (sources);

    // The template sets the limit. Testing it here lets a plan with too many tracks fail before
    // audio is copied.
    const auto mostTracks = tarnik::countAudioTracks (project);
    const auto trackCount = static_cast<int> (slots.size());
    if (trackCount > mostTracks)
        return fail (
            fillPlaceholders ("Logic projects take at most COUNT audio tracks here. This arrangement has TRACKS.",
                              { { "COUNT", juce::String (mostTracks) }, { "TRACKS", juce::String (trackCount) } }));

    return trackCount > 0 || fail ("There is no clip to write into a Logic project.");
}

int LogicPackageWriter::projectRate() const
{
    std::vector<LogicMediaFile> files;
    // Slots run in the order of the plan, so the first track at 44100 or 48000 decides. A track
    // whose own path is not among the files of the clips has no say.
    for (const auto& [track, slot] : slots)
        if (const auto source = sources.find (juce::File (trackAt (track).path)); source != sources.end())
            files.push_back (source->second);
    return chooseProjectSampleRate (files);
}

bool LogicPackageWriter::placeAudio()
{
    const auto folder = package.getChildFile ("Media/Audio Files");
    if (! createFolderIn (package, folder))
        return fail ("Could not create " + folder.getFullPathName());

    std::vector<LogicMediaFile> files;
    // The empty record made here keeps a file that several clips play from being copied twice.
    for (const auto& [clip, file] : clips)
        if (placed.try_emplace (file).second)
            files.push_back (sources.at (file));

    const auto rate = projectRate();
    for (const auto& media : prepareLogicMedia (files, folder, rate, cancel))
        placed[media.file] = media;

    // Whether a file was converted shows in the record of its source; the copy already has the
    // project's rate.
    for (const auto& media : files)
        if (placed.at (media.file).fileName.isEmpty())
            result.warnings.add (unreadableFileWarning (media.file));
        else if (needsLogicConversion (media, rate))
            ++result.convertedCount;

    // This comes before clips are dropped. Cancelled files have empty records too, and the reason
    // given could otherwise be that there is no clip.
    if (isRaised (cancel))
        return fail ("Cancelled.");

    keepClipsOf (placed);
    return ! slots.empty() || fail ("There is no clip to write into a Logic project.");
}

bool LogicPackageWriter::addTracks()
{
    std::vector<std::string> names;
    // Names are gathered in the order of the plan, as the slots are. With clips on tracks 0 and 2,
    // the name of track 2 comes second, and its slot is 2.
    for (int track = 0; track < static_cast<int> (plan.tracks.size()); ++track)
    {
        const auto& name = trackAt (track).name;
        if (slots.contains (track))
            names.push_back (name.toStdString());
        else
            result.warnings.add (
                fillPlaceholders ("Track without clips left out of the Logic project: TRACK", { { "TRACK", name } }));
    }

    std::string error;
    const auto twoTracks = tarnik::parseProjectData (logicTemplates.twoTracks);
    return tarnik::growAudioTracks (project, twoTracks, static_cast<int> (names.size()), names, error)
           || fail ("The Logic tracks could not be written: " + juce::String (error));
}

tarnik::LogicRegionRequest LogicPackageWriter::makeRegion (const LogicClip& kept) const
{
    const auto& [clip, file] = kept;
    // Name, format and length are those of the copy, since a conversion may change them. The place
    // in the song counts in beats, the part of the file in seconds: 8 beats from beat 16 end at
    // 24, and 4 seconds from offset 2 end at 6.
    const auto& media = placed.at (file);
    return { .trackSlot = slots.at (clip.track),
             .start = clip.startBeats,
             .end = clip.startBeats + clip.lengthBeats,
             .sourceStart = clip.offsetSeconds,
             .sourceEnd = clip.offsetSeconds + clip.lengthSeconds,
             .fileName = media.fileName.toStdString(),
             .container = media.container.toStdString(),
             .sampleRate = juce::roundToInt (media.sampleRate),
             .channels = media.channels,
             .bits = media.bits,
             .length = media.length,
             .byteSize = media.byteSize };
}

void LogicPackageWriter::addRegions()
{
    std::vector<tarnik::LogicRegionRequest> regions;
    double end = 0;
    for (const auto& kept : clips)
    {
        regions.push_back (makeRegion (kept));
        // Regions that are left out below count too.
        end = std::max (end, regions.back().end);
    }

    const auto report = tarnik::writeAudioRegions (project, tarnik::parseProjectData (logicTemplates.region), regions);
    result.clipCount = report.written;
    for (const auto& reason : report.reasons)
        result.warnings.add (
            fillPlaceholders ("Region left out of the Logic project: REASON", { { "REASON", juce::String (reason) } }));

    // Rounded up, so that the song doesn't end a fraction of a tick before its last region. The
    // bound of 1e15 keeps the conversion to an integer defined for huge values.
    const auto endTick = std::ceil (std::min (end * tarnik::ticksPerQuarter, 1e15));
    if (! tarnik::setSongEnd (project, static_cast<std::uint64_t> (endTick), { {} }))
        result.warnings.add ("The end of the Logic project could not be set.");
}

bool LogicPackageWriter::addTimeline()
{
    std::vector<tarnik::LogicMarker> markers;
    // Bars count from 1 and have four beats, so bar 9 begins at beat 32.
    for (const auto& marker : plan.markers)
        markers.push_back ({ (marker.bar - 1) * 4.0, marker.name.toStdString() });

    // Four beats of 60 seconds make 240: a bar of 2 seconds gives a tempo of 120.
    const auto timeline = tarnik::writeTempoMap (project, 240 / plan.secondsPerBar, 4, 4, markers);
    if (! timeline.error.empty())
        return fail ("The Logic tempo and markers could not be written: " + juce::String (timeline.error));

    result.markerCount = timeline.markerTexts;
    if (timeline.markersLeftOut > 0)
        result.warnings.add (fillPlaceholders ("COUNT section markers could not be written to the Logic project.",
                                               { { "COUNT", juce::String (timeline.markersLeftOut) } }));
    return true;
}

static bool writeFileCreatingParent (const juce::File& package, const juce::String& path, std::string_view bytes)
{
    const auto file = package.getChildFile (path);
    return createFolderIn (package, file.getParentDirectory())
           && replaceFile (file, [&] (auto& stream) { return stream.write (bytes.data(), bytes.size()); });
}

bool LogicPackageWriter::writeFiles()
{
    // An empty image counts as a failure before any of these files is written. After that, the
    // first file that fails stops the rest.
    const auto image = tarnik::writeProjectData (project);
    const juce::String folder = "Alternatives/000/";
    return (! image.empty() && writeFileCreatingParent (package, folder + "ProjectData", image)
            && writeFileCreatingParent (package, folder + "MetaData.plist", tarnik::logicMetaData())
            && writeFileCreatingParent (package, folder + "DisplayState.plist", logicTemplates.displayState)
            && writeFileCreatingParent (package, folder + "DisplayStateArchive", logicTemplates.displayStateArchive)
            && writeFileCreatingParent (package,
                                        "Resources/ProjectInformation.plist",
                                        tarnik::logicProjectInformation()))
           || fail ("Could not write the Logic project files into " + package.getFullPathName());
}

ProjectWriteResult writeLogicProject (const QvxExportPlan& plan, const juce::File& package, const CancelFlag& cancel)
{
    // A writer gathers state as it goes, so each project gets a new one.
    return LogicPackageWriter (plan, package, cancel).write();
}
