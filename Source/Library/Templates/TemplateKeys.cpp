#include "Templates/TemplateKeys.h"

#include <charconv>

static constexpr std::string_view userPrefix = "user:";

bool isUserTemplateKey (const std::string& key) { return key.starts_with (userPrefix); }

std::string userTemplateKey (juce::int64 id) { return std::string (userPrefix) + std::to_string (id); }

juce::int64 userTemplateId (const std::string& key)
{
    if (! isUserTemplateKey (key) || key.find_first_not_of ("0123456789", userPrefix.size()) != std::string::npos)
        return 0;

    juce::int64 id = 0;
    std::from_chars (key.data() + userPrefix.size(), key.data() + key.size(), id);
    return id;
}
