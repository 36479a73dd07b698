#include "Session/StoredTemplate.h"

static juce::String textOf (const std::string& text) { return juce::String::fromUTF8 (text.c_str()); }

/** As a number, JSON would keep too few digits of it. The template has to stay equal to the one in the library. */
static juce::String allDigitsOf (double number)
{
    constexpr int decimals = std::numeric_limits<double>::max_digits10 - 1; // one stands before the point
    return { number, decimals, true };
}

static juce::var sectionToJson (const tarnik::TemplateSection& section)
{
    auto* const json = new juce::DynamicObject();
    json->setProperty ("key", textOf (section.key));
    json->setProperty ("bars", section.bars);
    json->setProperty ("energy", allDigitsOf (section.energy));
    json->setProperty ("shape", section.shape);
    json->setProperty ("measured", section.measured);
    return json;
}

juce::var templateToJson (const tarnik::TemplateRecord& record)
{
    juce::Array<juce::var> sections;

    for (const auto& section : record.sections)
        sections.add (sectionToJson (section));

    auto* const json = new juce::DynamicObject();
    json->setProperty ("key", textOf (record.key));
    json->setProperty ("name", textOf (record.name));
    json->setProperty ("tempo", record.tempo);
    json->setProperty ("trackCount", record.trackCount);
    json->setProperty ("totalBars", record.totalBars);
    json->setProperty ("sections", sections);
    return json;
}

tarnik::TemplateRecord readStoredTemplate (const juce::var& json)
{
    tarnik::TemplateRecord record { .key = json["key"].toString().toStdString(),
                                    .name = json["name"].toString().toStdString(),
                                    .tempo = json["tempo"],
                                    .trackCount = json["trackCount"],
                                    .totalBars = json["totalBars"],
                                    .sections = {} };
    const auto sections = json["sections"];

    for (auto i = 0; i < sections.size(); ++i)
    {
        const tarnik::TemplateSection section { .key = sections[i]["key"].toString().toStdString(),
                                                .bars = sections[i]["bars"],
                                                .energy = sections[i]["energy"],
                                                .shape = sections[i]["shape"],
                                                .measured = sections[i]["measured"] };

        if (section.key.empty() || section.bars < 1 || section.bars > 1024 || ! std::isfinite (section.energy))
            return {};

        record.sections.push_back (section);
    }

    return record;
}
