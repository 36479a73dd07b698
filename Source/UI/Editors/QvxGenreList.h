#pragma once

#include <JuceHeader.h>

/** One genre in the genre editor. */
struct GenreWindowEntry
{
    juce::String name;
    bool builtIn = false; ///< built-in genres are never changed
    int borrowIndex = 0; ///< which built-in genre's measurements it uses, 0 to 3; a built-in one has its own place
    juce::StringArray sectionNames; ///< in their order
};

/** The genres by name, the user's own above the built-in ones. */
class QvxGenreList : public juce::Component
{
public:
    /** Called with the place of a genre that is not the chosen one. */
    std::function<void (int index)> onGenreClicked;

    QvxGenreList();

    /** Shows the genres, own ones first, with one of them chosen, or -1. */
    void show (std::vector<GenreWindowEntry> newGenres, int newChosen);

    juce::Rectangle<int> rowBounds (int index) const;

    /** The height at which all genres are in sight. */
    int getPreferredHeight() const;

    void paint (juce::Graphics& g) override;
    void mouseDown (const juce::MouseEvent& event) override;

private:
    int countGenres (bool builtIn) const;
    int headerTop (bool builtIn) const;
    void drawHeader (juce::Graphics& g, const juce::String& label, bool builtIn) const;
    void drawGenre (juce::Graphics& g, int index) const;

    std::vector<GenreWindowEntry> genres;
    int chosen = -1;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxGenreList)
};
