#pragma once

#include <JuceHeader.h>

/** The values of the setting "uiLanguage": "auto" follows the system, the others name a language. */
const juce::StringArray& languageChoices();

/** How each of them calls itself. */
juce::StringArray languageNames();

/** The value itself if it is one of the choices, letter for letter, else "auto". */
juce::String normaliseLanguage (const juce::String& value);

/** The normalised setting from the settings file in the data folder. */
juce::String readLanguageSetting (const juce::File& folder);

/** The language of the user's system as an ISO 639 code, "en" when it names none. */
juce::String systemLanguage();

/** The language to show for a setting on a system: "en", "de", "fr" or "es". */
juce::String resolveLanguage (const juce::String& setting, const juce::String& systemLanguage);

/** Shows every text that is looked up from now on in the language of the setting. */
void applyLanguage (const juce::String& setting);

/** The language that was applied last, "en" before the first. */
juce::String currentLanguage();
