#include "Projects/AbletonLiveSet.h"

#include "Basics/FileReplacement.h"
#include "Projects/AbletonClip.h"
#include "Projects/AbletonXml.h"

#include <AbletonResources.h>

/** Gives new numbers to everything that can be automated: no two in a set may have the same. */
static void renumberPointeeIds (juce::XmlElement& element, int& next)
{
    if (element.getTagName().endsWith ("Target") && element.hasAttribute ("Id"))
        element.setAttribute ("Id", next++);
    for (auto* child : element.getChildIterator())
        renumberPointeeIds (*child, next);
}

static int firstFreeId (const juce::XmlElement& list)
{
    int free = 0;
    for (const auto* child : list.getChildIterator())
        free = std::max (free, child->getIntAttribute ("Id") + 1);
    return free;
}

/** Puts the plan's tracks in the place of the one that an empty set has. */
static void addTracks (juce::XmlElement& liveSet, const QvxExportPlan& plan, const juce::File& setFolder)
{
    const auto* const eventsPath = "DeviceChain/MainSequencer/Sample/ArrangerAutomation/Events";

    auto& tracks = *liveSet.getChildByName ("Tracks");
    auto* const onlyTrack = tracks.getChildByName ("AudioTrack");
    const auto trackTemplate = *onlyTrack;
    const auto clipTemplate = *childAtPath (*onlyTrack, eventsPath)->getChildByName ("AudioClip");
    auto trackId = firstFreeId (tracks);
    tracks.removeChildElement (onlyTrack, true);

    auto& nextPointeeId = *liveSet.getChildByName ("NextPointeeId");
    auto pointeeId = nextPointeeId.getIntAttribute ("Value");

    for (int i = 0; i < static_cast<int> (plan.tracks.size()); ++i)
    {
        const auto& planned = plan.tracks[static_cast<size_t> (i)];

        auto* track = new juce::XmlElement (trackTemplate);
        tracks.insertChildElement (track, i);
        track->setAttribute ("Id", trackId++);
        renumberPointeeIds (*track, pointeeId);
        setLiveValue (*track, "Name/EffectiveName", planned.name);
        setLiveValue (*track, "Name/UserName", planned.name);

        auto& events = *childAtPath (*track, eventsPath);
        events.deleteAllChildElements();
        for (const auto& clip : plan.clips)
            if (clip.track == i && ! clip.tail && plan.sourceOf (clip).path.isNotEmpty())
                events.addChildElement (
                    makeAbletonClip (clipTemplate, plan, clip, events.getNumChildElements(), setFolder).release());
    }
    nextPointeeId.setAttribute ("Value", pointeeId);
}

static void addLocators (juce::XmlElement& locators, const std::vector<QvxExportPlan::Marker>& markers)
{
    for (size_t i = 0; i < markers.size(); ++i)
    {
        auto* locator = locators.createNewChildElement ("Locator");
        locator->setAttribute ("Id", static_cast<int> (i));

        const std::pair<const char*, juce::String> values[] = {
            { "LomId", "0" },
            { "Time", abletonNumberText ((markers[i].bar - 1) * 4) },
            { "Name", {} },
            { "Annotation", {} },
            { "IsSongStart", "false" },
        };
        for (const auto& [name, value] : values)
            locator->createNewChildElement (name)->setAttribute ("Value", value);
        setLiveValue (*locator, "Name", markers[i].name);
    }
}

/** Sets the tempo and its automation, which counts for more. */
static void setTempo (juce::XmlElement& masterTrack, double beatsPerMinute)
{
    auto& tempo = *childAtPath (masterTrack, "DeviceChain/Mixer/Tempo");
    setLiveValue (tempo, "Manual", abletonNumberText (beatsPerMinute));

    const auto target = tempo.getChildByName ("AutomationTarget")->getStringAttribute ("Id");
    for (auto* envelope : childAtPath (masterTrack, "AutomationEnvelopes/Envelopes")->getChildIterator())
        if (childAtPath (*envelope, "EnvelopeTarget/PointeeId")->getStringAttribute ("Value") == target)
            setLiveValue (*envelope, "Automation/Events/FloatEvent", abletonNumberText (beatsPerMinute));
}

juce::String abletonLiveSetXml (const QvxExportPlan& plan, const juce::File& setFile)
{
    if (! plan.valid)
        return {};

    const auto document = juce::parseXML (juce::String::fromUTF8 (AbletonResources::LiveSet));
    auto& liveSet = *document->getChildByName ("LiveSet");
    addTracks (liveSet, plan, setFile.getParentDirectory());
    addLocators (*childAtPath (liveSet, "Locators/Locators"), plan.markers);
    setTempo (*liveSet.getChildByName ("MasterTrack"), 240 / plan.secondsPerBar);

    juce::XmlElement::TextFormat format;
    format.lineWrapLength = 1 << 20;
    return document->toString (format);
}

//==============================================================================
static int countOf (std::string_view beginning, std::string_view text)
{
    int count = 0;
    for (auto place = text.find (beginning); place != text.npos; place = text.find (beginning, place + 1))
        ++count;
    return count;
}

ProjectWriteResult writeAbletonLiveSet (const QvxExportPlan& plan, const juce::File& setFile)
{
    const auto xml = abletonLiveSetXml (plan, setFile);
    const auto writeCompressed = [&xml] (juce::OutputStream& stream)
    {
        juce::GZIPCompressorOutputStream compressor (stream, 9, juce::GZIPCompressorOutputStream::windowBitsGZIP);
        return compressor.write (xml.toRawUTF8(), xml.getNumBytesAsUTF8());
    };

    ProjectWriteResult result;
    result.error = xml.isEmpty() ? nothingToExport : replaceFile (setFile, writeCompressed).errorFor (setFile);
    if (result.error.isNotEmpty())
        return result;

    result.ok = true;
    result.trackCount = countOf ("<AudioTrack ", xml.toRawUTF8());
    result.clipCount = countOf ("<AudioClip ", xml.toRawUTF8());
    result.markerCount = countOf ("<Locator ", xml.toRawUTF8());
    result.warnings = plan.warnings;
    result.warnings.removeDuplicates (false);
    return result;
}

ProjectWriteResult writeAbletonLiveSetFile (const ExportPlanRequest& request, const juce::File& setFile)
{
    const auto plan = buildExportPlan (request);
    auto result = writeAbletonLiveSet (plan, setFile);
    if (result.ok)
        addTailWarnings (plan, result.warnings);
    return result;
}
