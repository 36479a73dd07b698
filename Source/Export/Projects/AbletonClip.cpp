#include "Projects/AbletonClip.h"

#include "Projects/AbletonFileData.h"
#include "Projects/AbletonPaths.h"
#include "Projects/AbletonXml.h"

/** Tells Live where the sample is. */
static void fillFileReference (juce::XmlElement& reference, const juce::File& sample, const juce::File& setFolder)
{
    const auto way = relativeSamplePath (setFolder.getFullPathName(),
                                         sample.getFullPathName(),
                                         ! juce::File::areFileNamesCaseSensitive());
    const auto isRelative = ! isAbsolutePath (way);
    auto folders = foldersAndFileOf (sample.getFullPathName());
    folders.remove (folders.size() - 1);

    setLiveValue (reference, "HasRelativePath", isRelative ? "true" : "false");
    setLiveValue (reference, "RelativePathType", isRelative ? "1" : "0");
    setRelativePathElements (*childAtPath (reference, "RelativePath"),
                             isRelative ? abletonSamplePath (setFolder, sample) : juce::StringArray());
    setLiveValue (reference, "Name", sample.getFileName());
    setRelativePathElements (*childAtPath (reference, "SearchHint/PathHint"), folders);
    childAtPath (reference, "Data")->addTextElement (abletonFileData (sample.getFullPathName()));
}

/** Tells Live how to recognise the sample elsewhere. */
static void fillSearchHint (juce::XmlElement& sampleReference, const juce::File& sample)
{
    const auto isKnown = sample.existsAsFile();
    const auto set = [&] (const char* path, juce::int64 value)
    { setLiveValue (sampleReference, path, juce::String (isKnown ? value : 0)); };

    set ("FileRef/SearchHint/FileSize", sample.getSize());
    set ("FileRef/SearchHint/Crc", isKnown ? abletonChecksum (sample) : 0);
    set ("FileRef/SearchHint/MaxCrcSize", 16384);
    setLiveValue (sampleReference, "FileRef/SearchHint/HasExtendedInfo", isKnown ? "true" : "false");
    set ("LastModDate", sample.getLastModificationTime().toMilliseconds() / 1000);
}

/** Live wants two such markers, also where the sample plays as it is. */
static void setWarpMarkers (juce::XmlElement& markers, double offsetSeconds, double beatsPerMinute)
{
    constexpr auto distance = 1.0 / 32; // in beats

    auto* first = markers.getChildElement (0);
    first->setAttribute ("SecTime", abletonNumberText (offsetSeconds));
    first->setAttribute ("BeatTime", "0");

    auto* second = markers.getChildElement (1);
    second->setAttribute ("SecTime", abletonNumberText (offsetSeconds + distance * 60 / beatsPerMinute));
    second->setAttribute ("BeatTime", abletonNumberText (distance));
}

std::unique_ptr<juce::XmlElement> makeAbletonClip (const juce::XmlElement& clipTemplate,
                                                   const QvxExportPlan& plan,
                                                   const QvxExportPlan::Clip& clip,
                                                   int clipId,
                                                   const juce::File& setFolder)
{
    const auto source = plan.sourceOf (clip);
    const juce::File sample (source.path);

    auto element = std::make_unique<juce::XmlElement> (clipTemplate);
    const auto set = [&] (const char* path, double value) { setLiveValue (*element, path, abletonNumberText (value)); };

    element->setAttribute ("Id", clipId);
    element->setAttribute ("Time", abletonNumberText (clip.startBeats));
    set ("CurrentStart", clip.startBeats);
    set ("CurrentEnd", clip.startBeats + clip.lengthBeats);
    set ("Loop/LoopStart", clip.offsetSeconds);
    set ("Loop/LoopEnd", clip.offsetSeconds + clip.lengthSeconds);
    set ("Loop/StartRelative", 0);
    setLiveValue (*element, "Loop/LoopOn", "false");
    set ("Loop/OutMarker", source.lengthSeconds);
    set ("Loop/HiddenLoopStart", 0);
    set ("Loop/HiddenLoopEnd", source.lengthSeconds);
    setLiveValue (*element, "Name", source.name);
    setLiveValue (*element, "IsWarped", "false");
    set ("SampleVolume", clip.level);

    // Live fades the ends of a clip for some milliseconds, unless they were set by hand.
    setLiveValue (*element, "Fades/IsDefaultFadeIn", clip.fadeInSeconds > 0 ? "true" : "false");
    setLiveValue (*element, "Fades/IsDefaultFadeOut", clip.fadeOutSeconds > 0 ? "true" : "false");

    auto& sampleReference = *childAtPath (*element, "SampleRef");
    fillFileReference (*childAtPath (sampleReference, "FileRef"), sample, setFolder);
    fillSearchHint (sampleReference, sample);
    setLiveValue (sampleReference,
                  "DefaultDuration",
                  juce::String (std::llround (source.sampleRate * source.lengthSeconds)));
    setLiveValue (sampleReference, "DefaultSampleRate", juce::String (static_cast<int> (source.sampleRate)));

    setWarpMarkers (*childAtPath (*element, "WarpMarkers"), clip.offsetSeconds, 240 / plan.secondsPerBar);
    return element;
}
