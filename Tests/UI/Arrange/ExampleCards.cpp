#include "UI/Arrange/ExampleCards.h"

/** The energy of a piece, bar by bar, from that of its sections. */
static std::vector<float> curveOf (std::initializer_list<std::pair<int, float>> sections)
{
    std::vector<float> curve;
    for (auto [bars, energy] : sections)
        curve.insert (curve.end(), static_cast<size_t> (bars), energy);
    return curve;
}

std::vector<VersionCardInfo> exampleCards (int count)
{
    const auto originalCurve = curveOf (
        { { 16, 0.3f }, { 16, 0.55f }, { 8, 0.22f }, { 24, 0.95f }, { 16, 0.22f }, { 24, 0.95f }, { 24, 0.35f } });
    const auto middleDot = juce::String::fromUTF8 (" · ");

    std::vector<VersionCardInfo> cards { { .title = "Original",
                                           .subtitle = "your tracks",
                                           .barText = "128 bars" + middleDot + "7 sections",
                                           .energyCurve = originalCurve,
                                           .isOriginal = true } };

    const std::pair<juce::String, juce::String> lines[] = {
        { "Club, long intro" + middleDot + "deep breakdown", "128 bars" + middleDot + "2 drops" },
        { "differs at bars 33, 65", "128 bars" + middleDot + "3 drops" },
        { "differs at 5 places from bar 17", "96 bars" + middleDot + "2 drops" },
        { "Festival" + middleDot + "rolled", "same bars as Version 1" },
        { "Radio edit" + middleDot + "wild", "64 bars" + middleDot + "1 drop" }
    };
    for (int number = 1; number < count; ++number)
    {
        auto& [subtitle, barText] = lines[static_cast<size_t> (number - 1) % std::size (lines)];
        const auto dropBars = 16 + 8 * (number % 3);
        const auto energy = curveOf ({ { 16, 0.2f },
                                       { 24, 0.5f },
                                       { 8, 0.1f },
                                       { dropBars, 1.0f },
                                       { 48 - dropBars, 0.3f },
                                       { 16, 0.9f },
                                       { 16, 0.25f } });
        cards.push_back ({ .title = "Version " + juce::String (number),
                           .subtitle = subtitle,
                           .barText = barText,
                           .energyCurve = energy,
                           .movedSpans = { { 0.375f, 0.5f } },
                           .meanGainCurve = energy,
                           .originalCurve = originalCurve });
    }

    setCardDeltaScale (cards);
    return cards;
}
