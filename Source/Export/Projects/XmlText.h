#pragma once

#include <JuceHeader.h>

/** Drops the characters that XML has no way to write. */
juce::String withoutControlCharacters (const juce::String& text);

/** Makes a text safe for XML, as content and as attribute. */
juce::String escapeXml (const juce::String& text);

/** An XML text that grows line by line, each element indented by its depth. */
class XmlText
{
public:
    /** An attribute's name and value; the value isn't escaped yet. */
    using Attributes = std::vector<std::pair<const char*, juce::String>>;

    /** Adds an element without content. */
    void add (const juce::String& name, const Attributes& attributes);

    /** Adds an element with a text in it. */
    void addWithText (const juce::String& name, const juce::String& text);

    /** Begins an element; what follows lies in it until `end`. */
    void begin (const juce::String& name, const Attributes& attributes = {});
    void end();

    juce::String text() const { return lines.joinIntoString ("\n") + "\n"; }

private:
    void addLine (const juce::String& line);

    juce::StringArray lines { "<?xml version=\"1.0\" encoding=\"UTF-8\"?>" };
    juce::StringArray open; ///< elements that aren't ended
    int linesAtBegin = 0; ///< how many lines there were when the last element began
};
