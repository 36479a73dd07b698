#pragma once

#include "Planner/TemplateRecord.h"
#include "Words/Vocabulary.h"

#include <optional>
#include <string_view>
#include <vector>

/** The templates that come with the program. */
namespace tarnik
{

/** The templates of a genre, in the order in which they are offered. */
const std::vector<TemplateRecord>& builtInTemplates (Vocabulary vocabulary);

/** The template with that key; "techno" when there is none. */
const TemplateRecord& builtInTemplateByKey (std::string_view key);

/** The genre that the template with that key belongs to. */
std::optional<Vocabulary> vocabularyOfTemplateKey (std::string_view key);

/** The usual shape of a section: 0 flat, 1 rising, 2 falling. */
int defaultShapeForKey (std::string_view key);

} // namespace tarnik
