#pragma once

#include "Kit/QvxSwitch.h"
#include "Kit/ScrollArea.h"
#include "Versions/QvxEdgeArrow.h"
#include "Versions/QvxMoreVersionsTile.h"
#include "Versions/QvxVersionCard.h"

/** The version shelf: a card for the original and for each version, the tile for further ones, and the switch that compares
    the chosen version with the original. */
class QvxVersionBar : public juce::Component
{
public:
    std::function<void (int)> onVersionChosen; ///< with the card's index, 0 for the original
    std::function<void (bool)> onCompareChanged;
    std::function<void()> onMoreVariableLengths;
    std::function<void()> onMoreChooseTemplate;
    std::function<void()> onNewSimilarVersion;
    std::function<void()> onNewWildVersion;
    std::function<void (int)> onDeleteVersion;
    std::function<void()> onStartOver;

    QvxVersionBar();

    // The cards. The first is always the original.
    void setCards (std::vector<VersionCardInfo> newCards);
    int getNumCards() const { return static_cast<int> (cards.size()); }

    /** Null for an index without a card. */
    const QvxVersionCard* getCard (int index) const;

    /** Relative to the shelf; empty for an index without a card. */
    juce::Rectangle<int> getCardBounds (int index) const;

    void selectCard (int index, bool notify);
    int getSelectedIndex() const { return selectedIndex; }

    /** The original stays, and so does the last version beside it. */
    bool canDeleteCard (int index) const;

    /** Marks for a second the cards that have changed. */
    void setHighlightedCards (const std::vector<bool>& changedCards);

    // Comparing with the original, which takes a version and something to compare.
    void setCompareAvailable (bool isAvailable);
    void setCompareOn (bool shouldBeOn);
    bool isCompareOn() const { return compareSwitch.getToggleState(); }

    // The tile behind the cards.
    void setHasCards (bool hasCards) { tile.setHasCards (hasCards); }
    void setSimilarExhausted (bool isExhausted) { tile.setSimilarExhausted (isExhausted); }
    void setVariableLength (bool isVariable) { tile.setVariableLength (isVariable); }
    void setVersionLimit (int newLimit) { tile.setVersionLimit (newLimit); }
    void showNote (const juce::String& text) { tile.showNote (text); }
    juce::String getTileNote() const { return tile.getNote(); }
    juce::String getTileTooltip() { return tile.getTooltip(); }
    bool isSimilarExhausted() const { return tile.isSimilarExhausted(); }
    bool isTileEnabled() const { return tile.isEnabled(); }
    juce::Rectangle<int> getTileBounds() const { return getLocalArea (&row, tile.getBounds()); }

    // Scrolling.
    void scrollToCard (int index);
    int getScrollPosition() const { return scroller.getViewPositionX(); }
    int getMaxScroll() const { return juce::jmax (0, row.getWidth() - scroller.getWidth()); }
    bool isScrollBarVisible() const { return getMaxScroll() > 0; }
    bool isEdgeArrowVisible (bool right) const { return (right ? rightArrow : leftArrow).isVisible(); }

    /** Looks up all texts again after a change of the interface language. */
    void refreshTexts();

    void paint (juce::Graphics& g) override;
    void resized() override;
    void mouseUp (const juce::MouseEvent& event) override;

private:
    void requestDelete (int index);

    bool canCompare() const { return compareAvailable && selectedIndex > 0; }
    void userSetsCompare (bool shouldBeOn);
    void updateCompareLegend();
    int legendWidth() const;
    void layoutCompareSwitch (juce::Rectangle<int>& area);
    void paintCompareSwitch (juce::Graphics& g) const;

    void layoutRow();
    void scrollTo (int x);
    void scrollStep (bool forward);
    void updateEdgeArrows();

    std::vector<std::unique_ptr<QvxVersionCard>> cards;
    int selectedIndex = 0;
    DelayedCall highlightEnd;

    bool compareAvailable = false;
    QvxSwitch compareSwitch { "Show difference" };
    juce::Rectangle<int> compareLabelArea;
    juce::String compareLegend; ///< empty while nothing is compared

    juce::Component row; ///< the cards and the tile
    QvxMoreVersionsTile tile;
    ScrollArea scroller;
    QvxEdgeArrow leftArrow { QvxEdgeArrow::Direction::left };
    QvxEdgeArrow rightArrow { QvxEdgeArrow::Direction::right };

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxVersionBar)
};
