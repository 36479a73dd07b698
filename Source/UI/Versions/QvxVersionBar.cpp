#include "Versions/QvxVersionBar.h"

#include "Kit/Callbacks.h"
#include "Kit/Palette.h"

static constexpr int cardGap = 8;
static constexpr int sideMargin = 14;
static constexpr int arrowWidth = 34;
static constexpr int highlightMs = 1000;
static constexpr int fadeOutMs = 150;

QvxVersionBar::QvxVersionBar()
{
    setOpaque (true);
    compareSwitch.setEnabled (false);
    compareSwitch.onClick = [this] { userSetsCompare (compareSwitch.getToggleState()); };

    scroller.onVisibleAreaChanged = [this] { updateEdgeArrows(); };
    scroller.setViewedComponent (&row, false);
    scroller.setScrollBarsShown (false, true);
    scroller.setScrollBarThickness (8);
    scroller.getHorizontalScrollBar().setColour (juce::ScrollBar::thumbColourId, Palette::accent);

    leftArrow.onClick = [this] { scrollStep (false); };
    rightArrow.onClick = [this] { scrollStep (true); };

    tile.onSimilar = [this] { callSafely (onNewSimilarVersion); };
    tile.onWild = [this] { callSafely (onNewWildVersion); };
    tile.onTryDifferentLengths = [this] { callSafely (onMoreVariableLengths); };
    tile.onChooseAnotherTemplate = [this] { callSafely (onMoreChooseTemplate); };
    tile.onStartOver = [this] { callSafely (onStartOver); };

    addAndMakeVisible (scroller);
    addChildComponent (leftArrow);
    addChildComponent (rightArrow);
    addAndMakeVisible (compareSwitch);
    row.addAndMakeVisible (tile);
    refreshTexts();
}

void QvxVersionBar::refreshTexts()
{
    compareSwitch.setTitle (TRANS ("Show difference"));
    leftArrow.setTooltip (TRANS ("More versions to the left"));
    rightArrow.setTooltip (TRANS ("More versions to the right"));
    tile.refreshTexts();
    for (auto& card : cards)
        card->refreshTexts();

    setCompareOn (isCompareOn());
    resized();
    repaint();
}

//==============================================================================
void QvxVersionBar::setCards (std::vector<VersionCardInfo> newCards)
{
    selectedIndex = juce::jlimit (0, juce::jmax (0, static_cast<int> (newCards.size()) - 1), selectedIndex);
    tile.setHasCards (! newCards.empty());

    cards.clear();
    for (auto& info : newCards)
    {
        const auto index = getNumCards();
        auto& card = *cards.emplace_back (std::make_unique<QvxVersionCard> (std::move (info), index == selectedIndex));
        card.onClick = [this, index] { selectCard (index, true); };
        card.onDelete = [this, index] { requestDelete (index); };
        row.addAndMakeVisible (card);
    }
    for (int index = 0; index < getNumCards(); ++index)
        cards[static_cast<size_t> (index)]->setCanDelete (canDeleteCard (index));

    resized();
    updateCompareLegend();
}

const QvxVersionCard* QvxVersionBar::getCard (int index) const
{
    return juce::isPositiveAndBelow (index, getNumCards()) ? cards[static_cast<size_t> (index)].get() : nullptr;
}

juce::Rectangle<int> QvxVersionBar::getCardBounds (int index) const
{
    const auto* card = getCard (index);
    return card != nullptr ? getLocalArea (card, card->getLocalBounds()) : juce::Rectangle<int>();
}

void QvxVersionBar::selectCard (int index, bool notify)
{
    if (index == selectedIndex || getCard (index) == nullptr)
        return;

    selectedIndex = index;
    for (int i = 0; i < getNumCards(); ++i)
        cards[static_cast<size_t> (i)]->setSelected (i == selectedIndex);

    compareSwitch.setEnabled (canCompare());
    setCompareOn (isCompareOn());
    repaint();

    if (notify)
        callSafely (onVersionChosen, selectedIndex);
}

void QvxVersionBar::setHighlightedCards (const std::vector<bool>& changedCards)
{
    for (size_t index = 0; index < cards.size(); ++index)
        cards[index]->setHighlighted (index < changedCards.size() && changedCards[index]);

    highlightEnd.start (highlightMs,
                        [this]
                        {
                            for (auto& card : cards)
                                card->setHighlighted (false);
                        });
}

//==============================================================================
bool QvxVersionBar::canDeleteCard (int index) const { return index > 0 && index < getNumCards() && getNumCards() > 2; }

/** The card fades away before it is deleted; when the answer is to keep it, it comes back. */
void QvxVersionBar::requestDelete (int index)
{
    auto& card = *cards[static_cast<size_t> (index)];
    if (! card.isShowing() || ! canDeleteCard (index))
    {
        callSafely (onDeleteVersion, index);
        return;
    }

    auto& animator = juce::Desktop::getInstance().getAnimator();
    card.setInterceptsMouseClicks (false, false);
    animator.animateComponent (&card, card.getBounds(), 0.0f, fadeOutMs, false, 1.0, 1.0);

    juce::Timer::callAfterDelay (fadeOutMs,
                                 [this, &animator, index, faded = SafePointer (&card)]
                                 {
                                     if (faded == nullptr)
                                         return;

                                     callSafely (onDeleteVersion, index);
                                     if (faded == nullptr)
                                         return;

                                     animator.cancelAnimation (faded, false);
                                     faded->setAlpha (1.0f);
                                     faded->setInterceptsMouseClicks (true, true);
                                 });
}

//==============================================================================
void QvxVersionBar::resized()
{
    auto area = getLocalBounds();
    area.removeFromBottom (1);
    area.reduce (sideMargin, 0);

    layoutCompareSwitch (area);
    scroller.setBounds (area);
    layoutRow();

    const auto cardStrip = area.withY (tile.getY()).withHeight (tile.getHeight());
    leftArrow.setBounds (cardStrip.withWidth (arrowWidth));
    rightArrow.setBounds (cardStrip.withLeft (area.getRight() - arrowWidth));
    updateEdgeArrows();
}

void QvxVersionBar::layoutRow()
{
    int width = QvxMoreVersionsTile::tileWidth;
    for (auto& card : cards)
        width += card->getPreferredWidth() + cardGap;

    const auto scrollBar = width > scroller.getWidth() ? scroller.getScrollBarThickness() : 0;
    row.setSize (juce::jmax (width, scroller.getWidth()),
                 juce::jmax (scroller.getHeight() - scrollBar, QvxVersionCard::cardHeight));

    auto area = row.getLocalBounds().withSizeKeepingCentre (row.getWidth(), QvxVersionCard::cardHeight);
    for (auto& card : cards)
    {
        card->setBounds (area.removeFromLeft (card->getPreferredWidth()));
        area.removeFromLeft (cardGap);
    }
    tile.setBounds (area.removeFromLeft (QvxMoreVersionsTile::tileWidth));
}

//==============================================================================
// An arrow covers the end of the row that it leads to, so cards are brought into sight beside it.

void QvxVersionBar::scrollTo (int x) { scroller.setViewPosition (juce::jlimit (0, getMaxScroll(), x), 0); }

void QvxVersionBar::scrollToCard (int index)
{
    const auto* card = getCard (index);
    if (card == nullptr)
        return;

    // The last card brings the tile along.
    const auto right = index == getNumCards() - 1 ? tile.getRight() : card->getRight();
    const auto toRight = juce::jmax (getScrollPosition(), right + arrowWidth - scroller.getWidth());
    scrollTo (juce::jmin (toRight, card->getX() - arrowWidth));
}

/** Brings the next card that is cut off into sight. */
void QvxVersionBar::scrollStep (bool forward)
{
    if (forward)
    {
        const auto edge = getScrollPosition() + scroller.getWidth() - arrowWidth;
        const auto next =
            std::find_if (cards.begin(), cards.end(), [edge] (auto& card) { return card->getRight() > edge; });
        scrollTo (next != cards.end() ? getScrollPosition() + (*next)->getRight() - edge : getMaxScroll());
    }
    else
    {
        const auto edge = getScrollPosition() + arrowWidth;
        const auto next =
            std::find_if (cards.rbegin(), cards.rend(), [edge] (auto& card) { return card->getX() < edge; });
        scrollTo (next != cards.rend() ? (*next)->getX() - arrowWidth : 0);
    }
}

void QvxVersionBar::updateEdgeArrows()
{
    leftArrow.setVisible (getScrollPosition() > 0);
    rightArrow.setVisible (getScrollPosition() < getMaxScroll());
}

//==============================================================================
void QvxVersionBar::paint (juce::Graphics& g)
{
    g.fillAll (Palette::surface);
    g.setColour (Palette::line);
    g.fillRect (getLocalBounds().removeFromBottom (1));
    paintCompareSwitch (g);
}
