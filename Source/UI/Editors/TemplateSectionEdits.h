#pragma once

#include "Templates/TemplateEntry.h"

/** The words that sections can have in the current genre. The lists run side by side; the last two may be empty. */
struct SectionWordTable
{
    juce::StringArray sectionWords; ///< as the genre calls them
    juce::StringArray baseNames; ///< the built-in word behind each
    juce::StringArray shapeWords; ///< the course of energy that each suggests, as a word of ShapeWords

    /** The place of a section's word, or -1. */
    int indexOf (const juce::String& word, const juce::String& baseName) const;
};

/** The sections of the selected template while the user reshapes them, and the way back. They lie back to back from bar 1;
    boundary i is the start of section i. Every edit keeps the length of the template, and at least four bars of each
    section that it cuts. */
class TemplateSectionEdits
{
public:
    using Sections = std::vector<QvxTemplateRows::Section>;

    /** Called whenever the sections look different, also in the middle of a drag. */
    std::function<void()> onChanged;

    /** Called after each complete edit and each undo. */
    std::function<void()> onEdited;

    /** Takes the sections of another template; those of a built-in one can't be edited. */
    void show (Sections newSections, bool canBeEdited);
    void setWordTable (SectionWordTable newTable) { wordTable = std::move (newTable); }

    const Sections& getSections() const { return sections; }
    const SectionWordTable& getWordTable() const { return wordTable; }
    int count() const { return static_cast<int> (sections.size()); }
    int totalBars() const { return startBar (count()) - 1; }
    int startBar (int index) const;
    bool isEditing() const { return editing; }

    // Each of these is one edit.
    void renameSection (int index, const juce::String& word, const juce::String& baseName);
    void splitSection (int index, int bar); ///< at the nearest of every fourth bar
    void mergeWithPrevious (int index);

    // A whole drag is one edit, unless it is given up.
    void startBoundaryDrag (int boundary);
    void dragBoundaryTo (int bar);
    void finishBoundaryDrag();
    void clearBoundaryDrag();
    int getDraggedBoundary() const { return draggedBoundary; } ///< -1 for none

    bool canUndo() const { return editing && ! undoStack.empty(); }
    void undo();

private:
    bool canEdit (int index) const { return editing && juce::isPositiveAndBelow (index, count()); }
    void moveBoundary (int index, int bar);
    void commitEdit (Sections before);
    void changed();

    Sections sections;
    SectionWordTable wordTable;
    bool editing = false;
    std::vector<Sections> undoStack; ///< the latest at the end
    int draggedBoundary = -1;
    Sections dragStartSections;
};
