#include "Findings/MaterialChecks.h"

#include "Findings/FindingText.h"
#include "Numbers/NumberRules.h"
#include "Numbers/NumberText.h"
#include "Words/NoteText.h"

#include <algorithm>

namespace tarnik
{

void checkEmptyTracks (const FindingContext& context, std::vector<Finding>& findings)
{
    std::vector<std::string> names;

    for (const auto& row : context.trackLevels)
        if (row.silent)
            names.push_back (row.name);

    if (names.empty())
        return;

    findings.push_back (makeFinding (
        "material",
        "warn",
        { .title = "Empty tracks not used",
          .observation = { sentence ("Detected as empty: {0}.", joinWithCommas (names)) },
          .evidence = { sentence (names.size() == 1 ? "{0} track has a peak level below minus 60 decibels."
                                                    : "{0} tracks have a peak level below minus 60 decibels.",
                                  names.size()) },
          .reading = "The files could contain only silence or a very quiet remainder.",
          .suggestion = "Check the files over the first 4 bars and export them again if needed." }));
}

void checkTrackEnds (const FindingContext& context, std::vector<Finding>& findings)
{
    const auto& tracks = context.assessedTracks;

    if (tracks.empty())
        return;

    const auto [shortest, longest] =
        std::minmax_element (tracks.begin(),
                             tracks.end(),
                             [] (const auto& a, const auto& b) { return a.bars < b.bars; });

    if (longest->bars <= shortest->bars + 2)
        return;

    findings.push_back (makeFindingAtBar (
        "ausrichtung",
        "warn",
        (int) shortest->bars,
        { .title = "Possible track export error",
          .observation = { sentence ("The used tracks end between bar {0} and bar {1}.",
                                     shortest->bars,
                                     longest->bars) },
          .evidence = { sentence ("The difference is {0} bars.", longest->bars - shortest->bars) },
          .reading = "The added silence could sound like an intentional pause.",
          .suggestion = "Export all tracks again from bar 1 to bar " + std::to_string (longest->bars) + "." }));
}

void checkBarelyUsedTracks (const FindingContext& context, std::vector<Finding>& findings)
{
    std::vector<std::string> names;
    std::vector<MessageNode> uses;

    for (const auto index : context.levelStats.barelyUsedTracks)
    {
        const auto& track = context.assessedTracks[index];
        names.push_back (track.name);
        uses.push_back (sentence ("{0}: {1} of {2} bars", track.name, track.activeBars, context.barCount));
    }

    if (names.empty())
        return;

    findings.push_back (
        makeFinding ("material",
                     "warn",
                     { .title = "Tracks are barely used",
                       .observation = { sentence ("Active in only a few places: {0}.", joinWithCommas (names)) },
                       .evidence = listOfFacts (uses),
                       .reading = "The short appearances could feel like isolated accents.",
                       .suggestion = "Try each named track over 4 consecutive bars as well." }));
}

void checkDigitalPeak (const FindingContext& context, std::vector<Finding>& findings)
{
    const auto& stats = context.levelStats;
    const auto decibels = levelToDb (stats.peak);

    if (stats.peak > 1)
        findings.push_back (makeFinding (
            "pegel",
            "bad",
            { .title = "Reaches the digital maximum, possible level warning",
              .observation = { sentence (
                  stats.peakFromMixFile ? "The unselected mix file reaches the digital maximum in the examined signal."
                                        : "The tracks added by calculation reach the digital maximum.") },
              .evidence = { sentence ("The calculated peak level is about {0} decibels above zero.",
                                      toFixed (decibels, 1)) },
              .reading = stats.peakFromMixFile
                             ? "The export could be limited at individual peaks."
                             : "A limiter on the mix channel could limit the actual export differently.",
              .suggestion = "Lower the mix output by " + toFixed (decibels + 1, 1)
                            + " decibels and check again for about minus 1 decibel." }));
    else
        findings.push_back (makeFinding (
            "pegel",
            "good",
            { .title = "Digital peak below zero decibels",
              .observation = { sentence (
                  stats.peakFromMixFile
                      ? "The unselected mix file stays below the digital maximum in the examined signal."
                      : "The tracks added by calculation stay below the digital maximum.") },
              .evidence = { sentence ("The calculated peak level is about {0} decibels.", toFixed (decibels, 1)) },
              .reading = "The measured headroom could be enough for the current export.",
              .suggestion =
                  "Keep the peak below zero decibels for all " + std::to_string (context.barCount) + " bars." }));
}

void checkTrackLength (const FindingContext& context, std::vector<Finding>& findings)
{
    const auto bars = std::to_string (context.barCount);
    const auto duration = (double) context.barCount * context.secondsPerBar;

    if (! (duration > 380))
        return;

    findings.push_back (makeFinding (
        "struktur",
        "warn",
        { .title = "Track is long",
          .observation = { sentence ("The track lasts {0}.",
                                     barTimeText ((int) context.barCount + 1, context.secondsPerBar)) },
          .evidence = { sentence ("The measured length is {0} bars and {1} seconds.", bars, toFixed (duration, 1)) },
          .reading = "The duration could require attention when listening all the way through.",
          .suggestion = "Listen through all " + bars + " bars once and mark notable 16-bar blocks." }));
}

} // namespace tarnik
