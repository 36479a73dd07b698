#include "Editing/TemplateSections.h"

#include "Genres/BuiltInGenres.h"
#include "Genres/SectionWords.h"
#include "Planner/GenreTemplates.h"
#include "Words/SectionLabels.h"

static int shapeCode (int shape) { return shape == 1 || shape == 2 ? shape : 0; }

static QvxTemplateRows::Section rowOf (const tarnik::TemplateSection& section,
                                       tarnik::Vocabulary vocabulary,
                                       const std::vector<GenreWord>& ownWords)
{
    const auto base = juce::String::fromUTF8 (tarnik::sectionWordForKey (section.key, vocabulary).c_str());
    return { displayWordIn (base, ownWords), section.bars,     section.energy,
             shapeCode (section.shape),      section.measured, base };
}

std::vector<QvxTemplateEntry> builtInTemplateCatalogue()
{
    std::vector<QvxTemplateEntry> entries;

    for (int place = 0; place < builtInGenreLabels().size(); ++place)
    {
        const auto genre = builtInGenreIdAt (place);

        for (const auto& record : tarnik::builtInTemplates (genre))
        {
            QvxTemplateEntry entry;
            entry.key = record.key;
            entry.name = record.name;
            entry.builtIn = true;
            entry.genreName = builtInGenreLabel (genre);
            entry.genreKey = builtInGenreKey (genre);
            entry.bars = record.totalBars;

            for (const auto& section : record.sections)
                entry.sections.push_back (rowOf (section, genre, genreSectionWords()));

            entries.push_back (std::move (entry));
        }
    }

    return entries;
}

QvxTemplateEntry ownTemplateEntry (const UserTemplateRecord& own, const TemplateGenreInfo& genre)
{
    QvxTemplateEntry entry;
    entry.key = own.record.key;
    entry.name = juce::String::fromUTF8 (own.record.name.c_str());
    entry.origin = own.sourceName;
    entry.bars = own.record.totalBars;
    entry.energyMeasured = own.energyMeasured;

    if (genre.known)
    {
        entry.genreName = genre.label;
        entry.genreKey = own.genre;
    }

    for (const auto& section : own.record.sections)
        entry.sections.push_back (rowOf (section, genre.vocabulary, genre.custom ? genre.words : genreSectionWords()));

    return entry;
}

std::optional<std::vector<tarnik::TemplateSection>> toCoreSections (const std::vector<QvxTemplateRows::Section>& rows,
                                                                    juce::String& unknownWord)
{
    std::vector<tarnik::TemplateSection> sections;

    for (const auto& row : rows)
    {
        const auto key = tarnik::sectionKeyForWord (baseWordOf (row.word, row.baseName).toStdString());

        if (! key.has_value())
        {
            unknownWord = row.word;
            return {};
        }

        sections.push_back ({ *key, row.bars, row.energy, shapeCode (row.shape), row.shapeMeasured });
    }

    return sections;
}

//======================================================================================================================
SectionShape shapeOfName (const juce::String& wordOrKey)
{
    const auto text = wordOrKey.toStdString();
    return { tarnik::defaultShapeForKey (tarnik::sectionKeyForWord (text).value_or (text)), false };
}

std::optional<double> meanPercentOfBars (const std::vector<float>& barEnergy, int startBar, int toBar)
{
    const auto first = std::max (startBar, 1);
    const auto end = std::min (toBar, (int) barEnergy.size() + 1);

    if (first >= end)
        return {};

    double sum = 0;
    for (int bar = first; bar < end; ++bar)
        sum += barEnergy[(size_t) bar - 1];

    return sum / (end - first) * 100;
}

SectionShape shapeOfBars (const std::vector<float>& barEnergy, int startBar, int toBar)
{
    static constexpr auto clearDifference = 10.0;

    if (toBar - startBar <= 1)
        return {};

    const auto middle = startBar + (toBar - startBar) / 2;
    const auto before = meanPercentOfBars (barEnergy, startBar, middle);
    const auto after = meanPercentOfBars (barEnergy, middle, toBar);

    if (! before.has_value() || ! after.has_value())
        return {};

    const auto change = *after - *before;
    return { change >= clearDifference ? 1 : (change <= -clearDifference ? 2 : 0), true };
}
