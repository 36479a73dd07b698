#pragma once

#include <JuceHeader.h>

/** What a project file says, in the same words for every format. */
struct ReadProject
{
    juce::String tempo;
    juce::StringArray markers; ///< beat and name
    juce::StringArray clips; ///< track, beat and length in beats, place in the file, level, and the file itself
};

ReadProject readReaperProject (const juce::File& file);
ReadProject readDawproject (const juce::File& file);
ReadProject readLiveSet (const juce::File& file);

std::unique_ptr<juce::XmlElement> dawprojectXmlIn (const juce::File& file);
std::unique_ptr<juce::XmlElement> liveSetXmlIn (const juce::File& file);

/** The line for a clip. */
juce::String clipLine (const juce::String& track,
                       double beat,
                       double beats,
                       double offsetSeconds,
                       double level,
                       const juce::String& file);
juce::String markerLine (double beat, const juce::String& name);
