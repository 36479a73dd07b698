#include "Words/SectionStatistics.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <span>

namespace tarnik
{

namespace
{

/** All that the songs say about one kind of section. */
struct KindStatistics
{
    std::string_view key; ///< section key
    int sections; ///< sections of this kind
    double share; ///< share among all sections
    SectionLengthStats length; ///< how long they are
    SectionPositionQuantiles position; ///< where they stand
    std::array<double, 10> followers; ///< how often each kind follows, in the order of the table; then the song's end
    double followerBase; ///< number of cases that the followers are counted in
};

// clang-format off
constexpr KindStatistics electronicKinds[] {
    { "intro", 1346, 0.09817020040662214, { 8, 112, 16, 16, 32 },
      { 0, 0, 0 },
      { 0, 0, 0.6842, 0.1508, 0.1642, 0.0007, 0, 0, 0, 0 }, 1 },
    { "altintro", 188, 0.013796108045309324, { 1, 128, 32, 16, 40 },
      { 0, 0, 0 },
      { 0.5957, 0, 0.1489, 0.2021, 0.0532, 0, 0, 0, 0, 0 }, 1 },
    { "buildup", 1157, 0.09984025559105432, { 7, 138, 16, 16, 32 },
      { 0.09090909090909091, 0.14285714285714285, 0.375 },
      { 0, 0, 0, 0.4503, 0.5255, 0.0242, 0, 0, 0, 0 }, 1 },
    { "drop", 3545, 0.34461225675283186, { 8, 224, 32, 24, 48 },
      { 0.25, 0.5384615384615384, 0.8181818181818182 },
      { 0, 0, 0.0118, 0, 0.5546, 0.2776, 0.0003, 0.1275, 0.0152, 0.013 }, 1 },
    { "breakdown", 3191, 0.23177461516119663, { 4, 96, 16, 8, 32 },
      { 0.2, 0.5, 0.75 },
      { 0, 0, 0.0464, 0.8593, 0, 0.0561, 0.0163, 0.0219, 0, 0 }, 1 },
    { "cooldown", 1192, 0.09047342433923904, { 6, 68, 16, 11, 17 },
      { 0.42857142857142855, 0.8571428571428571, 0.9090909090909091 },
      { 0, 0, 0.0143, 0.0319, 0.2819, 0, 0, 0.6636, 0.0084, 0 }, 1 },
    { "bridge", 53, 0.003920999128666861, { 8, 48, 16, 8, 16 },
      { 0.4444444444444444, 0.5555555555555556, 0.6666666666666666 },
      { 0, 0, 0.0189, 0.0377, 0.9434, 0, 0, 0, 0, 0 }, 1 },
    { "outro", 1313, 0.10063897763578275, { 5, 84, 16, 16, 24 },
      { 0.9, 1, 1 },
      { 0, 0, 0, 0, 0, 0, 0, 0, 0.1272, 0.8728 }, 1 },
    { "altoutro", 231, 0.016773162939297124, { 3, 70, 16, 9, 22.5 },
      { 1, 1, 1 },
      { 0, 0, 0, 0, 0, 0, 0, 0, 0, 1 }, 1 },
};

constexpr KindStatistics popKinds[] {
    { "intro", 380, 0.09881320949432404, { 1, 30, 4, 4, 8 },
      { 0, 0, 0 },
      { 0, 301, 6, 55, 3, 0 }, 380 },
    { "verse", 871, 0.22858617131062953, { 3, 33, 9, 8, 16 },
      { 0.1, 0.3333333333333333, 0.6961538461538461 },
      { 0, 0, 340, 486, 14, 3 }, 871 },
    { "prechorus", 385, 0.10087719298245613, { 2, 17, 7, 4, 8 },
      { 0.18181818181818182, 0.4444444444444444, 0.7777777777777778 },
      { 0, 12, 0, 359, 6, 0 }, 385 },
    { "chorus", 1087, 0.3194014447884417, { 2, 53, 12, 8, 16 },
      { 0.2222222222222222, 0.5833333333333334, 1 },
      { 9, 340, 13, 0, 247, 140 }, 1087 },
    { "bridge", 325, 0.08617131062951497, { 3, 46, 9, 8, 15 },
      { 0.6, 0.75, 0.875 },
      { 7, 33, 21, 217, 0, 10 }, 325 },
    { "outro", 3, 0.04592363261093911, { 1, 40, 8, 4, 10.75 },
      { 1, 1, 1 },
      { 1, 1, 1, 1, 1, 1 }, 6 },
};

constexpr KindStatistics hipHopKinds[] {
    { "intro", 121, 0.10231023102310231, { 1, 32, 5, 4, 8 },
      { 0, 0, 0 },
      { 0, 57, 6, 52, 2, 1 }, 121 },
    { "verse", 329, 0.2739273927392739, { 4, 85, 13, 8, 16 },
      { 0.14285714285714285, 0.42857142857142855, 0.7777777777777778 },
      { 0, 0, 56, 250, 13, 3 }, 329 },
    { "prechorus", 74, 0.06105610561056106, { 3, 17, 7.5, 4, 8 },
      { 0.15000000000000002, 0.4444444444444444, 0.7933333333333334 },
      { 0, 3, 0, 67, 2, 1 }, 74 },
    { "chorus", 395, 0.36633663366336633, { 2, 24, 8, 8, 12 },
      { 0.14285714285714285, 0.5714285714285714, 1 },
      { 6, 215, 3, 0, 52, 56 }, 395 },
    { "bridge", 80, 0.07013201320132013, { 2, 40, 8, 7, 15 },
      { 0.5714285714285714, 0.75, 0.8900000000000002 },
      { 0, 17, 6, 46, 0, 2 }, 80 },
    { "outro", 1, 0.057755775577557754, { 1, 31, 7, 4, 8 },
      { 1, 1, 1 },
      { 1, 1, 1, 1, 1, 1 }, 6 },
};

constexpr KindStatistics rockKinds[] {
    { "intro", 117, 0.09431021044427124, { 1, 76, 8, 4, 12 },
      { 0, 0, 0.3 },
      { 0, 88, 0, 3, 1, 4, 0 }, 117 },
    { "verse", 320, 0.2509742790335152, { 2, 72, 12, 8, 16 },
      { 0.1, 0.375, 0.7777777777777778 },
      { 1, 0, 86, 184, 11, 16, 2 }, 320 },
    { "prechorus", 95, 0.0740452065471551, { 2, 21, 8, 5, 9.5 },
      { 0.18181818181818182, 0.5, 0.8527472527472528 },
      { 1, 11, 0, 81, 0, 1, 0 }, 95 },
    { "chorus", 290, 0.2572096648480125, { 3, 76, 11, 8, 16 },
      { 0.23076923076923078, 0.5714285714285714, 1 },
      { 9, 78, 0, 0, 59, 47, 30 }, 290 },
    { "bridge", 92, 0.07326578332034295, { 3, 77, 13, 8, 16 },
      { 0.4285714285714285, 0.7, 0.8725 },
      { 1, 25, 3, 32, 0, 20, 0 }, 92 },
    { "solo", 100, 0.08963367108339829, { 4, 64, 16, 8, 24 },
      { 0.34545454545454546, 0.7142857142857143, 1 },
      { 1, 35, 6, 16, 12, 0, 11 }, 100 },
    { "outro", 2, 0.041309431021044424, { 1, 62, 8, 6, 13 },
      { 1, 1, 1 },
      { 1, 1, 1, 1, 1, 1, 1 }, 7 },
};

// clang-format on

std::span<const KindStatistics> kindsOf (Vocabulary vocabulary)
{
    switch (vocabulary)
    {
        case Vocabulary::Electronic: return electronicKinds;
        case Vocabulary::HipHop: return hipHopKinds;
        case Vocabulary::Rock: return rockKinds;
        case Vocabulary::Pop: break;
    }

    return popKinds;
}

/** The statistics of a kind; null for an unknown one. */
const KindStatistics* findKind (Vocabulary vocabulary, std::string_view key)
{
    const auto kinds = kindsOf (vocabulary);
    const auto found = std::ranges::find (kinds, key, &KindStatistics::key);
    return found != kinds.end() ? &*found : nullptr;
}

/** One field of a kind's statistics; nothing for an unknown kind. */
template <typename Field>
std::optional<Field> findField (Vocabulary vocabulary, std::string_view key, Field KindStatistics::*field)
{
    const auto* kind = findKind (vocabulary, key);
    return kind != nullptr ? std::optional (kind->*field) : std::nullopt;
}

} // namespace

int statisticsCorpusSize (Vocabulary vocabulary)
{
    switch (vocabulary)
    {
        case Vocabulary::Electronic: return 1423;
        case Vocabulary::HipHop: return 140;
        case Vocabulary::Rock: return 124;
        case Vocabulary::Pop: break;
    }

    return 422;
}

std::optional<SectionLengthStats> sectionLengthStats (Vocabulary vocabulary, std::string_view key)
{
    return findField (vocabulary, key, &KindStatistics::length);
}

std::optional<SectionPositionQuantiles> sectionPositionQuantiles (Vocabulary vocabulary, std::string_view key)
{
    return findField (vocabulary, key, &KindStatistics::position);
}

std::optional<double> sectionKindShare (Vocabulary vocabulary, std::string_view key)
{
    return findField (vocabulary, key, &KindStatistics::share);
}

std::optional<double>
    sectionTransitionProbability (Vocabulary vocabulary, std::string_view fromKey, std::string_view toKey)
{
    const auto kinds = kindsOf (vocabulary);
    const auto* from = findKind (vocabulary, fromKey);
    const auto to = std::ranges::find (kinds, toKey, &KindStatistics::key);

    if (from == nullptr || (to == kinds.end() && toKey != "ende"))
        return {};

    const auto cases = from->followers[static_cast<std::size_t> (std::distance (kinds.begin(), to))];
    return cases > 0 ? std::optional (cases / from->followerBase) : std::nullopt;
}

int sectionKindCaseCount (Vocabulary vocabulary, std::string_view key)
{
    return findField (vocabulary, key, &KindStatistics::sections).value_or (0);
}

FirstDropStats firstDropPositionStats() { return { 0.239, 0.178, 0.304, 1423 }; }

} // namespace tarnik
