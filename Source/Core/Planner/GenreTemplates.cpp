#include "Planner/GenreTemplates.h"

#include <algorithm>

namespace tarnik
{

namespace
{

using Templates = std::vector<TemplateRecord>;

// clang-format off

Templates electronicTemplates()
{
    return {
        { .key = "techno", .name = "Techno", .tempo = 126, .trackCount = 547, .sections = {
          { "intro", 24, 30 }, { "buildup", 24, 55 }, { "breakdown", 16, 25 }, { "drop", 32, 95 },
          { "breakdown", 16, 25 }, { "drop", 24, 90 }, { "breakdown", 16, 25 }, { "drop", 32, 95 },
          { "cooldown", 16, 45 }, { "outro", 16, 30 } } },
        { .key = "trance", .name = "Trance", .tempo = 132, .trackCount = 175, .sections = {
          { "intro", 16, 30 }, { "buildup", 16, 55 }, { "breakdown", 32, 20 }, { "drop", 24, 95 },
          { "cooldown", 16, 45 }, { "breakdown", 24, 25 }, { "drop", 32, 92 }, { "breakdown", 16, 25 },
          { "drop", 32, 95 }, { "cooldown", 16, 45 }, { "outro", 16, 30 } } },
        { .key = "techhouse", .name = "Tech House", .tempo = 124, .trackCount = 143, .sections = {
          { "intro", 16, 30 }, { "buildup", 16, 55 }, { "breakdown", 16, 25 }, { "drop", 32, 95 },
          { "cooldown", 16, 45 }, { "breakdown", 24, 25 }, { "drop", 24, 90 }, { "breakdown", 16, 25 },
          { "drop", 32, 95 }, { "cooldown", 16, 45 }, { "outro", 16, 30 } } },
        { .key = "dnb", .name = "Drum and Bass", .tempo = 173, .trackCount = 171, .sections = {
          { "intro", 32, 30 }, { "buildup", 16, 55 }, { "drop", 48, 95 }, { "drop", 32, 92 }, { "breakdown", 16, 25 },
          { "drop", 32, 92 }, { "breakdown", 16, 25 }, { "drop", 48, 95 }, { "outro", 16, 30 } } },
        { .key = "mainstage", .name = "Mainstage", .tempo = 128, .trackCount = 126, .sections = {
          { "intro", 16, 30 }, { "buildup", 16, 55 }, { "breakdown", 24, 25 }, { "drop", 24, 95 },
          { "breakdown", 32, 20 }, { "drop", 24, 95 }, { "cooldown", 16, 45 }, { "outro", 16, 30 } } },
        { .key = "proghouse", .name = "Progressive House", .tempo = 128, .trackCount = 48, .sections = {
          { "intro", 16, 30 }, { "buildup", 16, 55 }, { "breakdown", 16, 25 }, { "drop", 24, 95 },
          { "breakdown", 16, 25 }, { "drop", 24, 92 }, { "breakdown", 40, 20 }, { "drop", 24, 95 },
          { "cooldown", 16, 45 }, { "outro", 16, 30 } } },
    };
}

Templates popTemplates()
{
    return {
        { .key = "pop", .name = "Pop short", .tempo = 118.5, .trackCount = 422, .sections = {
          { "intro", 4, 25 }, { "verse", 12, 55 }, { "chorus", 10, 95 }, { "verse", 9, 55 }, { "chorus", 10, 95 },
          { "bridge", 9, 40 }, { "chorus", 16, 95 }, { "outro", 8, 25 } } },
        { .key = "pop2", .name = "Pop long", .tempo = 118.5, .trackCount = 422, .sections = {
          { "intro", 4, 25 }, { "verse", 12, 55 }, { "prechorus", 7, 70 }, { "chorus", 10, 95 }, { "verse", 9, 55 },
          { "prechorus", 7, 70 }, { "chorus", 10, 95 }, { "bridge", 9, 40 }, { "chorus", 16, 95 },
          { "outro", 8, 25 } } },
    };
}

Templates hipHopTemplates()
{
    return {
        { .key = "hiphop", .name = "Hip-Hop long", .tempo = 98, .trackCount = 140, .sections = {
          { "intro", 4, 25 }, { "verse", 15, 55 }, { "chorus", 8, 95 }, { "verse", 13, 55 }, { "chorus", 8, 95 },
          { "verse", 12, 55 }, { "chorus", 9, 95 }, { "outro", 7, 25 } } },
        { .key = "hiphop2", .name = "Hip-Hop short", .tempo = 98, .trackCount = 140, .sections = {
          { "intro", 4, 25 }, { "verse", 15, 55 }, { "chorus", 8, 95 }, { "verse", 13, 55 }, { "chorus", 8, 95 },
          { "outro", 7, 25 } } },
    };
}

Templates rockTemplates()
{
    return {
        { .key = "rock", .name = "Rock short", .tempo = 124, .trackCount = 124, .sections = {
          { "intro", 8, 25 }, { "verse", 15, 55 }, { "chorus", 9, 95 }, { "verse", 11, 55 }, { "chorus", 9, 95 },
          { "solo", 16, 80 }, { "verse", 8, 55 }, { "chorus", 15, 95 }, { "outro", 8, 25 } } },
        { .key = "rock2", .name = "Rock long", .tempo = 124, .trackCount = 124, .sections = {
          { "intro", 8, 25 }, { "verse", 15, 55 }, { "chorus", 9, 95 }, { "verse", 11, 55 }, { "chorus", 9, 95 },
          { "solo", 16, 80 }, { "verse", 8, 55 }, { "chorus", 15, 95 }, { "solo", 13, 80 }, { "outro", 8, 25 } } },
    };
}

// clang-format on

/** Fills in what follows from the sections. */
Templates completed (Templates templates)
{
    for (auto& record : templates)
    {
        for (auto& section : record.sections)
        {
            section.shape = defaultShapeForKey (section.key);
            record.totalBars += section.bars;
        }
    }

    return templates;
}

/** A template and where it was found. */
struct FoundTemplate
{
    Vocabulary vocabulary;
    const TemplateRecord* record;
};

std::optional<FoundTemplate> findTemplate (std::string_view key)
{
    for (const auto vocabulary : allVocabularies)
    {
        const auto& templates = builtInTemplates (vocabulary);
        const auto found = std::ranges::find (templates, key, &TemplateRecord::key);

        if (found != templates.end())
            return FoundTemplate { vocabulary, &*found };
    }

    return {};
}

} // namespace

const std::vector<TemplateRecord>& builtInTemplates (Vocabulary vocabulary)
{
    static const auto electronic = completed (electronicTemplates());
    static const auto pop = completed (popTemplates());
    static const auto hipHop = completed (hipHopTemplates());
    static const auto rock = completed (rockTemplates());

    switch (vocabulary)
    {
        case Vocabulary::Pop: return pop;
        case Vocabulary::HipHop: return hipHop;
        case Vocabulary::Rock: return rock;
        case Vocabulary::Electronic: break;
    }

    return electronic;
}

const TemplateRecord& builtInTemplateByKey (std::string_view key)
{
    const auto found = findTemplate (key);
    return found ? *found->record : builtInTemplates (Vocabulary::Electronic).front();
}

std::optional<Vocabulary> vocabularyOfTemplateKey (std::string_view key)
{
    const auto found = findTemplate (key);
    return found ? std::optional (found->vocabulary) : std::nullopt;
}

int defaultShapeForKey (std::string_view key)
{
    if (key == "buildup" || key == "riser" || key == "prechorus")
        return 1;

    return key == "cooldown" || key == "outro" || key == "altoutro" ? 2 : 0;
}

} // namespace tarnik
