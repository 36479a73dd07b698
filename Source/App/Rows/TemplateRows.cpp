#include "Rows/TemplateRows.h"

#include "Genres/SectionWords.h"
#include "Planner/GenreTemplates.h"
#include "Planner/TemplateFitting.h"

#include <algorithm>

/** Lays a template out; no sections unless they end with the last bar. */
static std::vector<tarnik::FittedSection>
    fittedTemplateAt (const tarnik::TemplateRecord& templateRecord, int bars, const std::vector<int>& handLengths = {})
{
    if (bars < 1)
        return {};

    auto status = tarnik::HandPlanUse::none;
    auto sections = tarnik::applyHandDrawnLengths (templateRecord, handLengths, bars, true, status);

    if (sections.empty() || std::ranges::max (sections, {}, &tarnik::FittedSection::endBar).endBar != bars)
        return {};

    return sections;
}

juce::StringArray builtInTemplateNames (tarnik::Vocabulary vocabulary)
{
    juce::StringArray names;

    for (const auto& builtIn : tarnik::builtInTemplates (vocabulary))
        names.add (juce::String::fromUTF8 (builtIn.name.c_str()));

    return names;
}

TemplatePlan makeTemplateRows (const tarnik::TemplateRecord& templateRecord, int bars)
{
    TemplatePlan plan;

    for (const auto& section : fittedTemplateAt (templateRecord, bars))
        plan.sections.push_back ({ sectionDisplayWord (section.key), section.bars });

    if (! plan.sections.empty())
        plan.name = juce::String::fromUTF8 (templateRecord.name.c_str());

    return plan;
}

//======================================================================================================================
std::vector<float>
    templateEnergyCurve (const tarnik::TemplateRecord& templateRecord, int bars, const std::vector<int>& handLengths)
{
    std::vector<float> curve;

    for (const auto& section : fittedTemplateAt (templateRecord, bars, handLengths))
        curve.insert (curve.end(), static_cast<std::size_t> (section.bars), static_cast<float> (section.energy / 100));

    return curve;
}

std::vector<float> templateBarEnergies (const tarnik::TemplateRecord& templateRecord, int bars)
{
    constexpr auto halfRise = 0.125f;

    const auto sections = fittedTemplateAt (templateRecord, bars);
    std::vector<float> energies;

    for (std::size_t i = 0; i < sections.size(); ++i)
    {
        const auto energy = static_cast<float> (sections[i].energy / 100);
        const auto shape = i < templateRecord.sections.size() ? templateRecord.sections[i].shape : 0;
        const auto rise = shape == 0 ? 0.0f : (shape == 1 ? halfRise : -halfRise);
        const auto first = shape == 0 ? energy : std::clamp (energy - rise, 0.0f, 1.0f);
        const auto last = shape == 0 ? energy : std::clamp (energy + rise, 0.0f, 1.0f);

        for (auto bar = 0; bar < sections[i].bars; ++bar)
            energies.push_back (
                first + (static_cast<float> (bar) + 0.5f) / static_cast<float> (sections[i].bars) * (last - first));
    }

    return energies;
}
