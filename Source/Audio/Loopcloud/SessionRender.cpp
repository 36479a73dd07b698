#include "Loopcloud/SessionRender.h"

#include "Basics/ParallelWork.h"
#include "Basics/Placeholders.h"
#include "Intake/MemoryEstimate.h"
#include "Loopcloud/RegionRender.h"
#include "Loopcloud/SessionFolder.h"

#include <algorithm>
#include <cmath>
#include <limits>

using namespace QvxLcRender;
using Track = QvxLcSession::Track;
using Region = QvxLcSession::Region;

static constexpr auto cancelled = "Import cancelled.";
static constexpr auto notEnoughMemory = "There is not enough memory to render this Loopcloud session.";

namespace
{
struct DecodedLoop
{
    QvxLcSources::Match match;
    LoopAudio sound;
};

/** A track with its signal. */
struct Stem
{
    const Track* track;
    juce::AudioBuffer<float> audio;
};
} // namespace

static double samplesFor (double beats, double tempo) { return std::round (beats * 60 / tempo * renderRate); }

/** Length of the session, which is that of its longest track rounded up to 8 bars; 0 when it is beyond counting. */
static int countBars (const std::vector<Track>& tracks)
{
    double most = 0;
    for (const auto& track : tracks)
        most = std::max (most, std::ceil ((track.loopEnd - track.loopStart) / 4));

    const auto bars = std::ceil (most / 8) * 8;
    return bars <= std::numeric_limits<int>::max() ? static_cast<int> (bars) : 0;
}

static Result describe (const QvxLcSession& session, const QvxLcSources& sources)
{
    Result result;
    result.missing = sources.missing;
    result.notes = session.warnings;
    for (const auto& loop : sources.found)
        if (! loop.hashMatched)
            result.notes.addIfNotAlreadyThere ("A same-name sound was used because no SHA-256 match was found: "
                                               + loop.name);

    result.loopCount = static_cast<int> (sources.found.size());
    result.bars = countBars (session.tracks);
    result.summary << session.file.getFileNameWithoutExtension() << " | " << juce::String (session.tracks.size())
                   << " tracks | " << juce::String (session.sources.size()) << " loops | "
                   << juce::String (session.tempo, 1) << " BPM | " << session.key << " | " << result.bars << " bars";
    return result;
}

/** Asks before anything is decoded: where memory runs out, the system may end the program without a word. */
static bool fitsIntoMemory (const QvxLcSession& session, const QvxLcSources& sources, double length)
{
    constexpr double frameBytes = 2 * sizeof (float);
    constexpr double megabyte = 1 << 20;

    auto frames = length * static_cast<double> (session.tracks.size());
    for (const auto& loop : sources.found)
        frames += static_cast<double> (loopLength (loop.file));

    const auto memory = static_cast<std::uint64_t> (juce::SystemStats::getMemorySizeInMegabytes() * megabyte);
    return ! exceedsMemoryShare (static_cast<std::uint64_t> (frames * frameBytes), memory, 60);
}

static std::vector<DecodedLoop>
    decodeLoops (const QvxLcSources& sources, juce::StringArray& notes, const CancelFlag& cancel)
{
    std::vector<DecodedLoop> loops;
    for (const auto& match : sources.found)
    {
        if (isRaised (cancel))
            return {};

        LoopAudio sound;
        juce::String error;
        if (decodeLoopSource (match.file, sound, error))
        {
            loops.push_back ({ match, std::move (sound) });
            continue;
        }

        const auto name = match.file.getFileName();
        notes.add (fillPlaceholders (TRANS ("Loopcloud file NAME could not be decoded"), { { "NAME", name } }));
        juce::Logger::writeToLog ("Load | skipped | " + name + " | " + error);
    }
    return loops;
}

static const DecodedLoop* findLoop (const std::vector<DecodedLoop>& loops, const Region& region)
{
    const auto isPlayed = [&] (const auto& loop) { return loop.match.uuid == region.sourceUuid; };
    const auto loop = std::find_if (loops.begin(), loops.end(), isPlayed);
    return loop != loops.end() ? &*loop : nullptr;
}

static double gainOf (const Track& track, const Region& region)
{
    return std::pow (10, track.volumeDb / 20) * region.volume;
}

static bool canRender (const Track& track, const Region& region, const DecodedLoop& loop, double tempo)
{
    return canStretch (loop.sound, loop.match.bpm, track, tempo)
           && gainOf (track, region) <= std::numeric_limits<float>::max();
}

/** The tracks that have something to play. Those that can't be stretched are left out with a note. */
static std::vector<Stem>
    chooseTracks (const QvxLcSession& session, const std::vector<DecodedLoop>& loops, juce::StringArray& notes)
{
    std::vector<Stem> stems;
    for (const auto& track : session.tracks)
    {
        auto isHeard = false;
        auto isSafe = true;
        for (const auto& region : track.regions)
            if (const auto* loop = findLoop (loops, region))
            {
                isHeard = true;
                isSafe = isSafe && canRender (track, region, *loop, session.tempo);
            }

        if (isHeard && isSafe)
            stems.push_back ({ &track, {} });
        else if (isHeard)
        {
            const auto note = fillPlaceholders (
                TRANS ("Loopcloud track NAME was skipped because its stretch ratio is outside the safe range."),
                { { "NAME", track.name } });
            notes.add (note);
            juce::Logger::writeToLog ("Load | " + note);
        }
    }
    return stems;
}

/** When a region sounds on a track of this length. */
static Occurrences occurrencesOf (const Track& track, const Region& region, double tempo, int length)
{
    const auto loopSpan = track.loopEnd - track.loopStart;
    const auto regionSpan = std::min (region.length, loopSpan - region.playbackPosition);
    const auto toSample = [=] (double beats)
    { return static_cast<int> (std::clamp (samplesFor (beats, tempo), 0.0, static_cast<double> (length))); };
    return { toSample (region.playbackPosition), toSample (regionSpan), toSample (loopSpan) };
}

static void
    renderTrack (Stem& stem, const std::vector<DecodedLoop>& loops, double tempo, int length, const CancelFlag& cancel)
{
    stem.audio.setSize (2, length);
    stem.audio.clear();
    for (const auto& region : stem.track->regions)
        if (const auto* loop = findLoop (loops, region); loop != nullptr && ! isRaised (cancel))
            renderRegion (loop->sound,
                          loop->match.bpm,
                          *stem.track,
                          region,
                          tempo,
                          stem.audio,
                          occurrencesOf (*stem.track, region, tempo, length),
                          static_cast<float> (gainOf (*stem.track, region)),
                          cancel);
}

/** Renders several tracks at once. */
static void renderTracks (std::vector<Stem>& stems,
                          const QvxLcSession& session,
                          const std::vector<DecodedLoop>& loops,
                          int length,
                          const CancelFlag& cancel,
                          const Progress& progress)
{
    std::atomic<bool> outOfMemory = false;
    juce::CriticalSection progressLock;
    int rendered = 0;

    const auto work = [&] (int i)
    {
        try
        {
            if (isRaised (cancel) || outOfMemory)
                return;

            renderTrack (stems[static_cast<std::size_t> (i)], loops, session.tempo, length, cancel);
            const juce::ScopedLock oneAtATime (progressLock);
            ++rendered;
            if (progress != nullptr)
                progress (rendered, static_cast<int> (session.tracks.size()));
        }
        catch (const std::bad_alloc&)
        {
            outOfMemory = true;
        }
    };
    workInParallel (static_cast<int> (stems.size()), juce::SystemStats::getNumCpus(), work);

    if (outOfMemory)
        throw std::bad_alloc();
}

/** The loudest sample when all tracks play together. */
static float findPeak (const std::vector<Stem>& stems, int length, const CancelFlag& cancel)
{
    constexpr int blockLength = 4096;

    auto peak = 0.0f;
    juce::AudioBuffer<float> sum (2, blockLength);
    for (int start = 0; start < length && ! isRaised (cancel); start += blockLength)
    {
        const auto count = std::min (blockLength, length - start);
        sum.clear();
        for (const auto& stem : stems)
            for (int channel = 0; channel < 2; ++channel)
                sum.addFrom (channel, 0, stem.audio, channel, start, count);
        peak = std::max (peak, sum.getMagnitude (0, count));
    }
    return peak;
}

/** Makes all tracks quieter by the same factor if they would be too loud together. */
static void leaveHeadroom (std::vector<Stem>& stems, int length, const CancelFlag& cancel)
{
    constexpr auto loudest = 0.89125097f; // -1 dBFS

    if (const auto peak = findPeak (stems, length, cancel); peak > loudest)
        for (auto& stem : stems)
            if (! isRaised (cancel))
                stem.audio.applyGain (loudest / peak);
}

static juce::Result writeTracks (const juce::File& folder, const std::vector<Stem>& stems, const CancelFlag& cancel)
{
    for (const auto& stem : stems)
    {
        if (isRaised (cancel))
            return juce::Result::fail (cancelled);
        if (const auto written = writeTrack (uniqueWavName (folder, stem.track->name), stem.audio); written.failed())
            return written;
    }
    return juce::Result::ok();
}

/** Renders the session into an empty folder. */
static juce::Result renderInto (const juce::File& folder,
                                const QvxLcSession& session,
                                const QvxLcSources& sources,
                                int length,
                                Result& result,
                                const CancelFlag& cancel,
                                const Progress& progress)
{
    const auto loops = decodeLoops (sources, result.notes, cancel);
    if (isRaised (cancel))
        return juce::Result::fail (cancelled);
    result.loopCount = static_cast<int> (loops.size());

    auto stems = chooseTracks (session, loops, result.notes);
    renderTracks (stems, session, loops, length, cancel, progress);
    if (isRaised (cancel))
        return juce::Result::fail (cancelled);
    if (stems.empty())
        return juce::Result::fail ("No Loopcloud sounds could be rendered.");

    leaveHeadroom (stems, length, cancel);
    if (const auto written = writeTracks (folder, stems, cancel); written.failed())
        return written;
    if (! writeManifest (folder, session, result.bars, static_cast<int> (stems.size()), result.notes))
        return juce::Result::fail ("Could not write import manifest.");
    return isRaised (cancel) ? juce::Result::fail (cancelled) : juce::Result::ok();
}

/** Renders beside the folder and moves all into its place once it is complete. */
static juce::Result renderFolder (const juce::File& folder,
                                  const QvxLcSession& session,
                                  const QvxLcSources& sources,
                                  Result& result,
                                  const CancelFlag& cancel,
                                  const Progress& progress)
{
    const auto length = samplesFor (result.bars * 4.0, session.tempo);
    if (length > std::numeric_limits<int>::max())
        return juce::Result::fail ("The session is too long to be rendered.");
    if (! fitsIntoMemory (session, sources, length))
        return juce::Result::fail (notEnoughMemory);

    const auto unfinished = folder.getSiblingFile ("." + folder.getFileName() + ".tmp-" + juce::Uuid().toString());
    if (unfinished.createDirectory().failed())
        return juce::Result::fail ("Could not create a temporary render folder.");

    auto outcome = juce::Result::fail (notEnoughMemory);
    try
    {
        outcome = renderInto (unfinished, session, sources, static_cast<int> (length), result, cancel, progress);
    }
    catch (const std::bad_alloc&)
    {
    }

    if (outcome.wasOk() && folder.exists())
        outcome = juce::Result::fail ("A different render already occupies the target folder.");
    if (outcome.failed())
        unfinished.deleteRecursively();
    else if (! unfinished.moveFileTo (folder))
        outcome = juce::Result::fail ("Could not publish the completed render.");
    return outcome;
}

Result QvxLcRender::render (const QvxLcSession& session,
                            const QvxLcSources& sources,
                            const juce::File& dataFolder,
                            const CancelFlag& cancel,
                            const Progress& progress)
{
    auto result = describe (session, sources);
    const auto sessionsFolder = dataFolder.getChildFile ("LoopcloudSessions");
    if (result.bars == 0)
    {
        result.error = "The session has no valid loop length.";
        return result;
    }
    if (sessionsFolder.createDirectory().failed())
    {
        result.error = "Could not create the Loopcloud session folder.";
        return result;
    }

    const auto folder = sessionsFolder.getChildFile (sessionFolderName (session, sources));
    if (! folder.getChildFile (loopcloudManifestName).existsAsFile())
        result.error = renderFolder (folder, session, sources, result, cancel, progress).getErrorMessage();
    if (result.error.isEmpty())
        result.folder = folder;
    return result;
}
