#include "Findings/BoundaryPreparations.h"

#include "Numbers/NumberRules.h"
#include "Numbers/Quantiles.h"

#include <algorithm>
#include <cstdint>
#include <limits>

namespace tarnik
{

/** How far a bar stands out from its section. */
struct PreparationSigns
{
    OptionalNumber kickChange; ///< negative when the kick thins out; missing without a kick
    double onsetRise = 0; ///< rise of the onsets
    double effectRise = 0; ///< rise of the effects in this bar or the one before
};

/** The bars of a section without its last one, which is where the next section is announced. */
static std::span<const BarPreparation> barsBeforeLast (const SectionSummary& section,
                                                       std::span<const BarPreparation> bars)
{
    const auto first = std::clamp<std::int64_t> (section.startBar - 1, 0, (std::int64_t) bars.size());
    const auto end = std::clamp<std::int64_t> (section.endBar - 1, first, (std::int64_t) bars.size());
    return bars.subspan ((std::size_t) first, (std::size_t) (end - first));
}

static double meanOverBars (std::span<const BarPreparation> bars, double BarPreparation::*value)
{
    double sum = 0;

    for (const auto& bar : bars)
        sum += bar.*value;

    return sum / (double) bars.size();
}

/** Compares bars with the mean of their section. */
class SectionMeans
{
public:
    SectionMeans (std::span<const BarPreparation> piece, std::span<const BarPreparation> section, bool withKick)
        : bars (piece),
          hasKick (withKick),
          kick (meanOverBars (section, &BarPreparation::kickAttack)),
          onsets (meanOverBars (section, &BarPreparation::attack)),
          effects (meanOverBars (section, &BarPreparation::fxLevel))
    {
    }

    PreparationSigns signsAt (std::size_t index) const
    {
        PreparationSigns signs;

        if (hasKick)
            signs.kickChange = { true, bars[index].kickAttack - kick };

        signs.onsetRise = bars[index].attack - onsets;
        signs.effectRise = bars[index].fxLevel - effects;

        if (index > 0)
            signs.effectRise = jsMax (signs.effectRise, bars[index - 1].fxLevel - effects);

        return signs;
    }

private:
    std::span<const BarPreparation> bars;
    bool hasKick;
    double kick, onsets, effects;
};

/** The value that only a tenth of the others exceeds. */
static OptionalNumber upperTenth (std::vector<double> values)
{
    if (values.empty())
        return {};

    return { true, quantile (sortedNanLast (std::move (values)), 0.9) };
}

static bool isLongEnough (const SectionSummary& section) { return section.endBar - section.startBar + 1 >= 3; }

/** A record with the thresholds of the piece: what its bars do where no change follows. */
static BoundaryPreparation
    measureThresholds (std::span<const SectionSummary> sections, std::span<const BarPreparation> bars, bool hasKick)
{
    std::vector<double> kickGaps, onsetRises, effectRises;

    for (const auto& section : sections)
    {
        const auto sectionBars = barsBeforeLast (section, bars);

        if (! isLongEnough (section) || sectionBars.empty())
            continue;

        const SectionMeans means (bars, sectionBars, hasKick);

        for (const auto& bar : sectionBars)
        {
            const auto signs = means.signsAt ((std::size_t) (&bar - bars.data()));
            onsetRises.push_back (signs.onsetRise);
            effectRises.push_back (signs.effectRise);

            if (signs.kickChange.has)
                kickGaps.push_back (-signs.kickChange.value);
        }
    }

    BoundaryPreparation thresholds;
    thresholds.kickThreshold = upperTenth (std::move (kickGaps));
    thresholds.onsetThreshold = upperTenth (std::move (onsetRises));
    thresholds.effectThreshold = upperTenth (std::move (effectRises));
    return thresholds;
}

/** Compares the signs with their thresholds; the strongest one counts. */
static void weighSigns (BoundaryPreparation& preparation)
{
    constexpr auto unlimited = std::numeric_limits<double>::infinity();
    preparation.strength = -unlimited;

    for (const auto& [sign, threshold] : { std::pair { -preparation.kickChange.value, preparation.kickThreshold },
                                           { preparation.onsetRise, preparation.onsetThreshold },
                                           { preparation.effectRise, preparation.effectThreshold } })
    {
        if (! threshold.has)
            continue;

        const auto withoutThreshold = sign > 0 ? unlimited : 0.0;
        const auto ratio = threshold.value <= 0 ? withoutThreshold : sign / threshold.value;
        preparation.strength = jsMax (preparation.strength, ratio);
        preparation.prepared = preparation.prepared || sign > threshold.value;
    }
}

std::vector<BoundaryPreparation>
    measurePreparation (std::span<const SectionSummary> sections, std::span<const BarPreparation> bars, bool hasKick)
{
    const auto thresholds = measureThresholds (sections, bars, hasKick);
    std::vector<BoundaryPreparation> preparations;

    for (std::size_t i = 1; i < sections.size(); ++i)
    {
        const auto& before = sections[i - 1];
        const auto sectionBars = barsBeforeLast (before, bars);
        const auto lastBar = (std::size_t) before.endBar - 1;

        if (! isLongEnough (before) || sectionBars.empty() || lastBar >= bars.size())
            continue;

        const auto signs = SectionMeans (bars, sectionBars, hasKick).signsAt (lastBar);
        auto& preparation = preparations.emplace_back (thresholds);
        preparation.bar = sections[i].startBar;
        preparation.fromLabel = before.label;
        preparation.toLabel = sections[i].label;
        preparation.kickChange = signs.kickChange;
        preparation.onsetRise = signs.onsetRise;
        preparation.effectRise = signs.effectRise;
        weighSigns (preparation);
    }

    return preparations;
}

static int boundaryPriority (const BoundaryPreparation& preparation)
{
    if (preparation.toLabel.starts_with ("Outro"))
        return 1;

    if (preparation.toLabel == preparation.fromLabel)
        return 2;

    if (preparation.toLabel == "Drop")
        return 4;

    return preparation.toLabel == "Breakdown" ? 3 : 2;
}

const BoundaryPreparation* pickPreparationToShow (std::span<const BoundaryPreparation> preparations,
                                                  bool preferImportant)
{
    if (preparations.empty())
        return nullptr;

    const auto rank = [preferImportant] (const BoundaryPreparation& preparation)
    {
        const auto priority = preferImportant && ! preparation.prepared ? boundaryPriority (preparation) : 0;
        return std::pair (-priority, preparation.strength);
    };

    return &*std::min_element (preparations.begin(),
                               preparations.end(),
                               [&rank] (const auto& a, const auto& b) { return rank (a) < rank (b); });
}

} // namespace tarnik
