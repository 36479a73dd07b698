#include "Planner/VersionVariety.h"

#include "Words/NoteText.h"

#include <algorithm>
#include <array>
#include <set>

namespace tarnik
{

static std::string joinNumbers (const std::vector<int>& numbers)
{
    std::vector<std::string> words;
    std::ranges::transform (numbers, std::back_inserter (words), [] (int number) { return std::to_string (number); });
    return joinWithCommas (words);
}

/** Where a variant has its breakdown or, without one, its pauses. */
static std::string variantMarkKey (const VersionVariant& variant) { return joinNumbers (variant.markBars); }

/** The four things that set variants apart, as texts to compare. */
static std::array<std::string, 4> variantGroupKeys (const VersionVariant& variant)
{
    auto carriers = variant.breakdownTracks;
    std::ranges::sort (carriers);

    return { variantMarkKey (variant),
             std::to_string (variant.bars),
             joinWithCommas (carriers),
             breakdownDepthKey (variant.depth) };
}

/** The share of bars in which two variants have a different number of tracks playing. */
static double variantDistance (const VersionVariant& a, const VersionVariant& b)
{
    const auto bars = std::max (a.activeCounts.size(), b.activeCounts.size());
    const auto countAt = [] (const VersionVariant& variant, std::size_t bar)
    { return bar < variant.activeCounts.size() ? variant.activeCounts[bar] : 0; };

    auto differentBars = 0.0;

    for (std::size_t bar = 0; bar < bars; ++bar)
        differentBars += countAt (a, bar) != countAt (b, bar) ? 1 : 0;

    return bars == 0 ? 0 : differentBars / static_cast<double> (bars);
}

/** Whether a candidate can be told from every chosen one: by its marks or, with the same marks, in many bars. */
static bool acceptsVariant (const VersionVariant& candidate, const std::vector<VersionVariant>& chosen)
{
    const auto marks = variantMarkKey (candidate);
    const auto hasSameMarks = [&] (const VersionVariant& other) { return variantMarkKey (other) == marks; };
    const auto hasNewMarks = ! marks.empty() && std::ranges::none_of (chosen, hasSameMarks);

    return std::ranges::all_of (chosen,
                                [&] (const VersionVariant& other)
                                {
                                    const auto distance = variantDistance (candidate, other);
                                    return distance > 0 && (hasNewMarks || distance >= 0.125);
                                });
}

std::vector<VersionVariant> groupVersionVariants (std::vector<VersionVariant> candidates, std::size_t wantedCount)
{
    // These words have always counted as taken. With another choice, stored sessions would not find their cards again.
    const std::set<std::string> takenWords {
        "constructor",      "hasOwnProperty",   "isPrototypeOf",    "propertyIsEnumerable",
        "toLocaleString",   "toString",         "valueOf",          "__proto__",
        "__defineGetter__", "__defineSetter__", "__lookupGetter__", "__lookupSetter__"
    };
    std::array<std::set<std::string>, 4> seenKeys { takenWords, takenWords, takenWords, takenWords };
    std::vector<VersionVariant> chosen;

    const auto choose = [&] (std::vector<VersionVariant>::iterator candidate)
    {
        const auto keys = variantGroupKeys (*candidate);

        for (std::size_t trait = 0; trait < keys.size(); ++trait)
            seenKeys[trait].insert (keys[trait]);

        chosen.push_back (std::move (*candidate));
        candidates.erase (candidate);
    };

    if (! candidates.empty() && wantedCount > 0)
        choose (candidates.begin());

    // Each pass looks for a variant that is new in one trait, until all four have nothing new to offer.
    for (std::size_t pass = 0, idlePasses = 0; chosen.size() < wantedCount && idlePasses < seenKeys.size(); ++pass)
    {
        const auto trait = pass % seenKeys.size();
        const auto isNew = [&] (const VersionVariant& candidate) {
            return ! seenKeys[trait].contains (variantGroupKeys (candidate)[trait])
                   && acceptsVariant (candidate, chosen);
        };
        const auto next = std::ranges::find_if (candidates, isNew);

        if (next == candidates.end())
        {
            ++idlePasses;
            continue;
        }

        choose (next);
        idlePasses = 0;
    }

    return chosen;
}

} // namespace tarnik
