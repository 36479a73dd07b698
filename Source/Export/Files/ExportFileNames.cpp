/*
 * Turns names from the user into file names: unsuitable characters become "_", ends are trimmed,
 * long names are cut, and names of Windows devices get a "_". UniqueNames joins such a beginning
 * to an ending and numbers it until it differs from what the same object gave out before, so one
 * object has to serve a whole folder.
 */
#include "Files/ExportFileNames.h"

#include "Analysis/UnicodeText.h"
#include "Basics/FileNameLength.h"

static constexpr int usualLength = 120;

static bool isLetterOrDigit (juce::juce_wchar character)
{
    if (character < 0x80)
        return juce::CharacterFunctions::isLetterOrDigit (character);

    // All other characters are taken for letters of some alphabet, except for these punctuation marks and symbols.
    struct Range
    {
        juce::juce_wchar first, last;
    };
    // Both ends of a range belong to it. The letter 0xe9 lies in none and stays, while 0xd7 and
    // the dash 0x2013 become "_".
    static constexpr Range symbols[] = {
        { 0x80, 0xa9 },     { 0xab, 0xb1 },     { 0xb4, 0xb4 },       { 0xb6, 0xb8 },        { 0xbb, 0xbb },
        { 0xbf, 0xbf },     { 0xd7, 0xd7 },     { 0xf7, 0xf7 },       { 0x2c2, 0x2c5 },      { 0x2d2, 0x2df },
        { 0x1680, 0x1680 }, { 0x2000, 0x206f }, { 0x207a, 0x207e },   { 0x208a, 0x208e },    { 0x20a0, 0x20cf },
        { 0x2190, 0x245f }, { 0x2500, 0x2bff }, { 0x3000, 0x3004 },   { 0x3008, 0x3020 },    { 0xd800, 0xf8ff },
        { 0xfe10, 0xfe1f }, { 0xfe30, 0xfe6f }, { 0xfeff, 0xff0f },   { 0xff1a, 0xff20 },    { 0xff3b, 0xff40 },
        { 0xff5b, 0xff65 }, { 0xffe0, 0xffff }, { 0x1f000, 0x1faff }, { 0xe0000, 0x10ffff },
    };
    return std::none_of (std::begin (symbols),
                         std::end (symbols),
                         [character] (const Range& range)
                         { return character >= range.first && character <= range.last; });
}

static juce::String withoutEnd (const juce::String& name) { return name.trimEnd().trimCharactersAtEnd (". "); }

/** Whether Windows keeps the name for a device, whatever the extension. */
static bool isDeviceName (const juce::String& name)
{
    const auto upper = name.toUpperCase();
    if (juce::StringArray ("CON", "PRN", "AUX", "NUL").contains (upper))
        return true;

    // Windows takes the superscript digits 1 to 3 for port numbers too.
    return upper.length() == 4 && (upper.startsWith ("COM") || upper.startsWith ("LPT"))
           && juce::String (juce::CharPointer_UTF8 ("123456789\xc2\xb9\xc2\xb2\xc2\xb3")).containsChar (upper[3]);
}

juce::String exportFileName (const juce::String& name, int limit)
{
    const auto firstPart = name.contains (" / ") ? name.upToFirstOccurrenceOf (" / ", false, false) : name;

    juce::String legal;
    // The end is trimmed before characters are replaced, or "Intro..." would become "Intro___".
    for (const auto character : withoutEnd (firstPart))
        legal << juce::String::charToString (
            isLetterOrDigit (character) || juce::String (" -_").containsChar (character) ? character : '_');
    legal = withoutEnd (legal);

    const auto result =
        shortenedFileName ((legal.isEmpty() ? juce::String ("Track") : legal).substring (0, std::max (limit, 1)));
    // The mark takes the place of the last character only at the limit: "aux" becomes "aux_" with
    // 120, but "au_" with 3.
    return isDeviceName (result) ? result.substring (0, limit - 1) + "_" : result;
}

juce::String safeExportFileName (const juce::String& name) { return exportFileName (name, usualLength); }

//==============================================================================
juce::StringArray uniqueWavNames (const juce::StringArray& trackNames)
{
    UniqueNames names;
    juce::StringArray files;
    for (const auto& name : trackNames)
        files.add (names.next (safeExportFileName (name), ".wav"));
    return files;
}

juce::String UniqueNames::next (const juce::String& beginning, const juce::String& ending)
{
    // The test also reserves the name when it is free.
    const auto isFree = [this] (const juce::String& name)
    { return taken.insert (tarnik::toLowerLatin (tarnik::decodeUtf8 (name.toStdString()))).second; };

    auto name = beginning + ending;
    // After "Bass" and "Bass 2", the name "bass" finds 2 taken and becomes "bass 3".
    for (int number = 2; ! isFree (name); ++number)
    {
        const auto suffix = " " + juce::String (number);
        // The number counts towards the 120 characters, the ending doesn't: 120 characters are cut
        // to 118 before " 2".
        name = beginning.substring (0, usualLength - suffix.length()) + suffix + ending;
    }
    return name;
}
