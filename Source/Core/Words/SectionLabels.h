#pragma once

#include "Words/Vocabulary.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace tarnik
{

/** The two names of one kind of section. */
struct SectionLabel
{
    std::string word; ///< display word, such as "Pre-Chorus"
    std::string key; ///< section key, such as "prechorus", which all data uses
};

/** The kinds of section that a vocabulary names, in their fixed order. */
const std::vector<SectionLabel>& sectionLabels (Vocabulary vocabulary);

/** How many kinds of section a vocabulary names. */
int sectionLabelCount (Vocabulary vocabulary);

/** The key for a display word or a key of any vocabulary. */
std::optional<std::string> sectionKeyForWord (std::string_view wordOrKey);

/** The display word for a key: the vocabulary's own, else another one's, else the key itself. */
std::string sectionWordForKey (std::string_view key, Vocabulary vocabulary);

} // namespace tarnik
