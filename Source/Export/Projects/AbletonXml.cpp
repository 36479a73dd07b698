#include "Projects/AbletonXml.h"

#include "Projects/XmlText.h"

juce::XmlElement* childAtPath (juce::XmlElement& element, const juce::String& path)
{
    auto* child = &element;
    for (const auto& name : juce::StringArray::fromTokens (path, "/", {}))
        if (child != nullptr)
            child = child->getChildByName (name);
    return child;
}

void setLiveValue (juce::XmlElement& element, const juce::String& path, const juce::String& value)
{
    if (auto* child = childAtPath (element, path))
        child->setAttribute ("Value", withoutControlCharacters (value));
}

void setRelativePathElements (juce::XmlElement& list, const juce::StringArray& folders)
{
    list.deleteAllChildElements();
    for (int i = 0; i < folders.size(); ++i)
    {
        auto* step = list.createNewChildElement ("RelativePathElement");
        step->setAttribute ("Id", i);
        step->setAttribute ("Dir", withoutControlCharacters (folders[i]));
    }
}

juce::String abletonNumberText (double number)
{
    const auto text = juce::String (number, 6).trimCharactersAtEnd ("0").trimCharactersAtEnd (".");
    return text == "-0" ? "0" : text;
}
