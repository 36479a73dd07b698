#include "Kit/ViewRecords.h"

bool VersionCardInfo::hasDifference() const
{
    return ! isOriginal && ! meanGainCurve.empty() && ! originalCurve.empty();
}

float VersionCardInfo::energyDeltaAt (int sample) const
{
    return hasDifference() ? sampleCurve (meanGainCurve, sample) - sampleCurve (originalCurve, sample) : 0.0f;
}

float VersionCardInfo::sampleCurve (const std::vector<float>& curve, int sample)
{
    if (curve.empty())
        return 0.0f;

    const auto count = static_cast<int> (curve.size());
    const auto index = static_cast<int> (static_cast<double> (sample) / curveSamples * count);
    return curve[static_cast<size_t> (juce::jlimit (0, count - 1, index))];
}

void setCardDeltaScale (std::vector<VersionCardInfo>& cards)
{
    float largest = 0.0f;
    for (auto& card : cards)
        for (int sample = 0; sample < VersionCardInfo::curveSamples; ++sample)
            largest = juce::jmax (largest, std::abs (card.energyDeltaAt (sample)));

    for (auto& card : cards)
        card.deltaScale = card.hasDifference() ? largest : 0.0f;
}

int totalTemplateRowBars (const std::vector<PlanRow>& sections)
{
    int bars = 0;
    for (auto& section : sections)
        bars += section.bars;
    return bars;
}
