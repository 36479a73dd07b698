#pragma once

#include <JuceHeader.h>
#include <string>

/** A user's own template goes by "user:" and its id in the library; every other key belongs to a built-in one. */
bool isUserTemplateKey (const std::string& key);
std::string userTemplateKey (juce::int64 id);

/** 0 when the key isn't "user:" followed by nothing but digits. */
juce::int64 userTemplateId (const std::string& key);
