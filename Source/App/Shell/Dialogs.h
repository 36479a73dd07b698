#pragma once

#include "JuceGaps/FileDialog.h"

#include <JuceHeader.h>

/** Asks whether to go on; the other answer is "Cancel". */
struct Question
{
    juce::String title;
    juce::String message;
    juce::String acceptText; ///< the button that does it
    juce::MessageBoxIconType icon = juce::MessageBoxIconType::WarningIcon;
};

/** Asks for a line of text. */
struct TextQuestion
{
    juce::String title;
    juce::String message;
    juce::String text; ///< what stands there at first
    juce::String acceptText;
};

/** Asks for one of several ways on. */
struct ChoiceQuestion
{
    juce::String title;
    juce::String message;
    juce::StringArray answers; ///< the buttons; the last one changes nothing and is also what Return and Escape give
    juce::MessageBoxIconType icon = juce::MessageBoxIconType::WarningIcon;
};

/** Whatever waits for the user or leaves the program. Answers come later, on the message thread; a cancelled question
    gives none, except for `choose`. The functions can be replaced: a report run asks nobody, and tests answer
    themselves. */
struct Dialogs
{
    std::function<void (const juce::String& title, const juce::String& message)> warn;
    std::function<void (const Question& question, std::function<void()> onAccepted)> ask;
    std::function<void (const TextQuestion& question, std::function<void (const juce::String& text)> onAnswered)>
        askText;

    /** Answers with the place of the pressed button. */
    std::function<void (const ChoiceQuestion& question, std::function<void (int answer)> onAnswered)> choose;

    /** Answers with an empty file when the user chose none. */
    std::function<void (const FileQuestion& question, std::function<void (const juce::File& file)> onAnswered)>
        chooseFile;

    /** Shows a menu below a component and answers with the chosen item's id. */
    std::function<void (juce::PopupMenu menu, juce::Component& below, std::function<void (int id)> onChosen)> showMenu;

    std::function<void (const juce::String& text)> copyText; ///< to the clipboard

    std::function<void (const juce::String& title, const juce::String& message)>
        inform; ///< of something that went well
    std::function<void (const juce::File& file)> showInFolder; ///< in the system's file manager
};

/** The first lines of a long list and how many more there are: a dialog can't scroll. */
juce::StringArray beginningOfList (juce::StringArray lines);

/** The dialogs that a person sees. */
Dialogs screenDialogs();

/** Leaves the only button of a progress box to the mouse and the Escape key. Whoever pressed Return once more than it took to
    begin would cancel unseen otherwise. */
void keepReturnFromCancelling (juce::AlertWindow& progressBox);

/** Closes every dialog and menu as if the user had cancelled it. Their answers come with the next messages. */
void cancelOpenDialogs();
