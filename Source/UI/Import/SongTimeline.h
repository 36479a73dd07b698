#pragma once

#include "Import/SongLanes.h"
#include "Timeline/BoundaryDrag.h"
#include "Timeline/QvxSectionRuler.h"

/** A finished mix over its bars, under a ruler with its sections. A click seeks and a drag scrolls or zooms, as in the
    arrangement. Boundaries can be dragged; a double-click splits a section or merges two, a right click offers names. */
class SongTimeline : public juce::Component, public juce::SettableTooltipClient
{
public:
    using Section = SongSections::Section;

    std::function<void (double)> onSeek; ///< with a bar that may have a fraction
    std::function<void (const std::vector<Section>&)> onSectionsEdited; ///< with all sections
    std::function<void()> onRangeChanged; ///< when other bars show

    SongTimeline();

    /** Takes another song and shows all of it. */
    void setSong (int bars, double secondsPerBar);
    void setLanes (SongLanes newLanes);
    const SongLanes& getLanes() const { return lanes; }
    void setSections (std::vector<Section> newSections);
    const SongSections& getSections() const { return sections; }

    /** The words that a section can be named with, and what each means to the planner. */
    void setSectionNames (const juce::StringArray& words, const juce::StringArray& keys);

    /** 0 hides the playhead. */
    void setPlayheadBar (double newBar);
    double getPlayheadBar() const { return playheadBar; }

    // The visible bars.
    const QvxVisibleRange& getRange() const { return range; }
    void zoomAround (int barCount);
    void showWholeSong();

    /** What a right click offers on a section (with the bar that was clicked) and on the boundary before one. */
    juce::PopupMenu makeSectionMenu (int index, int clickedBar);
    juce::PopupMenu makeBoundaryMenu (int index);

    /** Looks up all texts again after a change of the interface language. */
    void refreshTexts();

    void paint (juce::Graphics& g) override;
    void paintOverChildren (juce::Graphics& g) override;
    void resized() override;
    void mouseMove (const juce::MouseEvent& event) override;
    void mouseExit (const juce::MouseEvent& event) override;
    void mouseDown (const juce::MouseEvent& event) override;
    void mouseDrag (const juce::MouseEvent& event) override;
    void mouseUp (const juce::MouseEvent& event) override;
    void mouseDoubleClick (const juce::MouseEvent& event) override;

private:
    juce::Rectangle<int> laneArea() const;
    SectionTimeline layout() const;
    int barAt (int x) const;
    int sectionAtX (int x) const;
    int boundaryAt (int x) const;
    juce::Rectangle<int> playheadArea() const;

    void setZoom (const QvxVisibleRange& newRange);
    void replaceSections();
    void syncRuler();
    void hoverOver (int boundary);
    void showMenu (juce::PopupMenu menu, juce::Point<int> position) const;
    void addEdit (juce::PopupMenu& menu,
                  juce::PopupMenu::Item item,
                  int section,
                  std::function<bool (SongSections&, int)> edit);
    void finishEdit();

    void paintBoundaries (juce::Graphics& g) const;
    void paintBarNumbers (juce::Graphics& g) const;
    void paintPlayhead (juce::Graphics& g) const;

    SongSections sections;
    SongLanes lanes;
    QvxVisibleRange range { 1.0, 2, 0.0 };
    juce::StringArray sectionWords, sectionKeys; ///< one key for each word, or none at all
    double playheadBar = 0.0;
    QvxSectionRuler ruler;

    // The mouse.
    int hoveredBoundary = -1; ///< index of the section behind it
    std::optional<BoundaryDrag> boundaryDrag;
    std::optional<QvxVisibleRange> rangeAtPress; ///< while a press can become a scroll or zoom
    bool rangeMoved = false;
    DelayedCall seek; ///< a click seeks unless a second one follows

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (SongTimeline)
};
