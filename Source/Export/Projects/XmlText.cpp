#include "Projects/XmlText.h"

juce::String withoutControlCharacters (const juce::String& text)
{
    juce::String legal;
    for (const auto character : text)
        if (character >= 32 || character == '\t' || character == '\n' || character == '\r')
            legal << juce::String::charToString (character);
    return legal;
}

juce::String escapeXml (const juce::String& text)
{
    return withoutControlCharacters (text)
        .replace ("&", "&amp;")
        .replace ("<", "&lt;")
        .replace (">", "&gt;")
        .replace ("\"", "&quot;")
        .replace ("'", "&apos;");
}

/** Readers of XML take a tab or a line's end in an attribute for a blank, unless it is written as a number. */
static juce::String escapeAttribute (const juce::String& text)
{
    return escapeXml (text).replace ("\t", "&#9;").replace ("\n", "&#10;").replace ("\r", "&#13;");
}

static juce::String tag (const juce::String& name, const XmlText::Attributes& attributes, const char* ending)
{
    auto line = "<" + name;
    for (const auto& [attribute, value] : attributes)
        line << " " << attribute << "=\"" << escapeAttribute (value) << "\"";
    return line + ending;
}

void XmlText::add (const juce::String& name, const Attributes& attributes) { addLine (tag (name, attributes, "/>")); }

void XmlText::addWithText (const juce::String& name, const juce::String& text)
{
    addLine ("<" + name + ">" + escapeXml (text) + "</" + name + ">");
}

void XmlText::begin (const juce::String& name, const Attributes& attributes)
{
    addLine (tag (name, attributes, ">"));
    open.add (name);
    linesAtBegin = lines.size();
}

void XmlText::end()
{
    const auto name = open[open.size() - 1];
    open.remove (open.size() - 1);

    if (lines.size() > linesAtBegin)
        addLine ("</" + name + ">");
    else
        lines.set (lines.size() - 1, lines[lines.size() - 1].dropLastCharacters (1) + "/>");
    linesAtBegin = 0;
}

void XmlText::addLine (const juce::String& line)
{
    lines.add (juce::String::repeatedString ("  ", open.size()) + line);
}
