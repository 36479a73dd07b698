#pragma once

#include "Editors/SettingsPages.h"

/** What the settings panel shows besides its texts. */
struct QvxSettingsValues
{
    juce::StringArray scaleChoices;
    int scaleIndex = 0;
    juce::StringArray deviceNames; ///< of the output
    int deviceIndex = 0;
    bool tooltipsOn = true;
    bool reopenLastOn = true;
    bool trackCacheOn = true;
    int cacheLimitIndex = 0;
    juce::StringArray cacheLimitLabels;
    double cacheUsageGb = -1; ///< negative when it wasn't measured
    int languageIndex = 0; ///< among `languageChoices`
    double volumeDb = 0;
    juce::String loopcloudFolder; ///< empty before one was chosen
};

/** The pages of the settings panel in the language of the interface. */
std::vector<QvxSettingsPageSpec> buildSettingsPages (const QvxSettingsValues& values);

// Between the preview volume and the slider that sets it.
float volumeSliderPosition (double decibels);
double volumeAtSliderPosition (float position);
juce::String volumeText (double decibels);
