#include "Shell/CommandLine.h"

/** The place of the quote that ends the quoted text beginning at `start`, or -1 when none begins there. File names hold
    quotes themselves (12" mix), so the text runs to the last quote at a word's end before the next quoted text. */
static int endOfQuotedText (const juce::String& text, int start)
{
    const auto quote = text[start];
    if (quote != '"' && quote != '\'')
        return -1;

    auto end = -1;
    for (auto place = text.indexOfChar (start + 1, quote); place >= 0; place = text.indexOfChar (place + 1, quote))
    {
        const auto next = text[place + 1];
        if (next == 0 || next == ' ')
            end = place;
        else if (text[place - 1] == ' ')
            break;
    }
    return end;
}

/** The text without the blanks around it and, if all of it is one quoted text, without its quotes. */
static juce::String trimmedAndUnquoted (const juce::String& text)
{
    const auto trimmed = text.trim();
    const auto end = endOfQuotedText (trimmed, 0);
    return end >= 0 && end == trimmed.length() - 1 ? trimmed.substring (1, end) : trimmed;
}

/** The place of an option, or -1. Only the beginning of a word outside quotes can be one: folder names hold "--" too. */
static int findOption (const juce::String& line, const juce::String& option)
{
    for (auto word = 0; word < line.length();)
    {
        if (line.substring (word).startsWith (option))
            return word;

        const auto blank = line.indexOfChar (juce::jmax (word, endOfQuotedText (line, word)), ' ');
        if (blank < 0)
            break;

        word = blank + 1;
    }
    return -1;
}

/** Cuts the line off where the option begins and returns what followed the option. */
static juce::String cutAtOption (juce::String& line, const juce::String& option)
{
    const auto place = findOption (line, option);
    if (place < 0)
        return {};

    const auto rest = line.substring (place + option.length()).trim();
    line = line.substring (0, place);
    return rest;
}

static juce::String takeRestOfLine (juce::String& line, const juce::String& option)
{
    return trimmedAndUnquoted (cutAtOption (line, option));
}

static juce::String takeWord (juce::String& line, const juce::String& option)
{
    const auto rest = cutAtOption (line, option);
    line << " " << rest.fromFirstOccurrenceOf (" ", false, false);
    return trimmedAndUnquoted (rest.upToFirstOccurrenceOf (" ", false, false));
}

static juce::String takeQuotedTextOrWord (juce::String& line, const juce::String& option)
{
    const auto rest = cutAtOption (line, option);
    const auto isQuoted = rest.startsWithChar ('"');
    const auto end = isQuoted ? rest.indexOfChar (1, '"') : rest.indexOfChar (' ');
    if (isQuoted && end < 0)
    {
        line << " " << rest;
        return {};
    }

    line << " " << (end < 0 ? juce::String() : rest.substring (end + 1));
    return rest.substring (isQuoted ? 1 : 0, end < 0 ? rest.length() : end);
}

static bool takeFlag (juce::String& line, const juce::String& option)
{
    auto found = false;
    for (auto place = findOption (line, option); place >= 0; place = findOption (line, option))
    {
        line = line.replaceSection (place, option.length(), {});
        found = true;
    }
    return found;
}

CommandLine parseCommandLine (const juce::String& commandLine)
{
    CommandLine result;
    auto line = commandLine.trim();

    // The values of these two run to the end of the line, so the one that stands later is taken first.
    const auto renderStandsLater = findOption (line, "--render") > findOption (line, "--report");
    if (renderStandsLater)
        result.renderPath = takeRestOfLine (line, "--render");
    result.reportPath = takeRestOfLine (line, "--report");
    if (! renderStandsLater)
        result.renderPath = takeRestOfLine (line, "--render");
    result.secondPiecePath = takeRestOfLine (line, "--then-full-mix");

    result.vocabulary = takeWord (line, "--vocabulary");
    result.trackCacheFolder = takeWord (line, "--track-cache");
    result.templateKey = takeWord (line, "--template");
    result.variableLengths = takeWord (line, "--variable-lengths");

    const auto hasFills = findOption (line, "--fills") >= 0;
    result.fills = takeWord (line, "--fills");
    if (hasFills && (result.fills.isEmpty() || result.fills.startsWith ("--")))
    {
        juce::Logger::writeToLog ("Report | ignored | --fills without a value, the default stays");
        result.fills.clear();
    }

    result.dragBoundary = takeWord (line, "--drag-boundary");
    result.editorClosed = takeWord (line, "--editor-closed");
    result.sections = takeWord (line, "--sections");
    result.gestures = takeWord (line, "--gestures");
    result.fullMix = takeFlag (line, "--full-mix");
    result.noMove = takeFlag (line, "--no-move");
    result.rebuild = takeFlag (line, "--rebuild");
    result.thinBreakdowns = takeWord (line, "--thin-breakdowns");
    result.sessionFile = takeWord (line, "--restore-session");
    result.gestureOverride = takeQuotedTextOrWord (line, "--gesture-override");
    result.playWhileOverride = takeFlag (line, "--play-while-override");

    result.pathToOpen = trimmedAndUnquoted (line);
    return result;
}
