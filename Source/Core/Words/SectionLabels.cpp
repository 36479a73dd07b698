#include "Words/SectionLabels.h"

#include <algorithm>

namespace tarnik
{

const std::vector<SectionLabel>& sectionLabels (Vocabulary vocabulary)
{
    static const std::vector<SectionLabel> electronic { { "Intro", "intro" },
                                                        { "Intro (no beat)", "altintro" },
                                                        { "Buildup", "buildup" },
                                                        { "Drop", "drop" },
                                                        { "Breakdown", "breakdown" },
                                                        { "Cooldown", "cooldown" },
                                                        { "Bridge", "bridge" },
                                                        { "Outro", "outro" },
                                                        { "Outro (no beat)", "altoutro" } };
    static const std::vector<SectionLabel> pop { { "Intro", "intro" },          { "Verse", "verse" },
                                                 { "Pre-Chorus", "prechorus" }, { "Chorus", "chorus" },
                                                 { "Bridge", "bridge" },        { "Outro", "outro" } };
    static const std::vector<SectionLabel> rock { { "Intro", "intro" },          { "Verse", "verse" },
                                                  { "Pre-Chorus", "prechorus" }, { "Chorus", "chorus" },
                                                  { "Bridge", "bridge" },        { "Solo", "solo" },
                                                  { "Outro", "outro" } };

    switch (vocabulary)
    {
        case Vocabulary::Electronic: return electronic;
        case Vocabulary::Rock: return rock;
        case Vocabulary::Pop:
        case Vocabulary::HipHop: break;
    }

    return pop;
}

int sectionLabelCount (Vocabulary vocabulary) { return static_cast<int> (sectionLabels (vocabulary).size()); }

//==============================================================================
/** The first label with that name in a vocabulary; null without one. */
static const SectionLabel* findLabel (Vocabulary vocabulary, std::string SectionLabel::*name, std::string_view text)
{
    const auto& labels = sectionLabels (vocabulary);
    const auto found = std::ranges::find (labels, text, name);
    return found != labels.end() ? &*found : nullptr;
}

std::optional<std::string> sectionKeyForWord (std::string_view wordOrKey)
{
    for (const auto name : { &SectionLabel::word, &SectionLabel::key })
        for (const auto vocabulary : allVocabularies)
            if (const auto* label = findLabel (vocabulary, name, wordOrKey))
                return label->key;

    return {};
}

std::string sectionWordForKey (std::string_view key, Vocabulary vocabulary)
{
    if (const auto* label = findLabel (vocabulary, &SectionLabel::key, key))
        return label->word;

    for (const auto other : allVocabularies)
        if (const auto* label = findLabel (other, &SectionLabel::key, key))
            return label->word;

    return std::string (key);
}

} // namespace tarnik
