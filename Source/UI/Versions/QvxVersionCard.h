#pragma once

#include "Kit/ViewRecords.h"

/** One version on the shelf, or the piece as it arrived: its name, how it was made and how long it is, in front of a small
    picture of its energy or of what it adds to the original and takes from it. */
class QvxVersionCard : public juce::Component, public juce::SettableTooltipClient
{
public:
    static constexpr int cardHeight = 52;

    // Both may destroy the card.
    std::function<void()> onClick;
    std::function<void()> onDelete;

    const VersionCardInfo info;

    QvxVersionCard (VersionCardInfo cardInfo, bool isSelected);

    void setSelected (bool shouldBeSelected);
    void setCanDelete (bool shouldBeDeletable);

    /** Marks a card that has just changed. */
    void setHighlighted (bool shouldBeHighlighted);
    bool isHighlighted() const { return highlighted; }

    int getPreferredWidth() const { return preferredWidth; }

    /** What a right-click opens. */
    juce::PopupMenu makeMenu();

    /** Takes over another language. */
    void refreshTexts() { updateTooltip(); }

    void paint (juce::Graphics& g) override;
    void mouseEnter (const juce::MouseEvent& event) override;
    void mouseMove (const juce::MouseEvent& event) override;
    void mouseExit (const juce::MouseEvent& event) override;
    void mouseDown (const juce::MouseEvent& event) override;
    void mouseUp (const juce::MouseEvent& event) override;
    bool keyPressed (const juce::KeyPress& key) override;
    void focusGained (FocusChangeType cause) override;
    void focusLost (FocusChangeType cause) override;
    std::unique_ptr<juce::AccessibilityHandler> createAccessibilityHandler() override;

private:
    juce::Rectangle<int> deleteButtonArea() const;
    bool showsDeleteButton() const { return canDelete && hovered; }
    void setHovered (bool isHovered, bool isOverDeleteButton);
    void updateTooltip();

    void drawOutline (juce::Graphics& g) const;
    void drawTexts (juce::Graphics& g) const;
    void drawDeleteButton (juce::Graphics& g) const;

    const int preferredWidth;
    bool selected;
    bool canDelete = false;
    bool highlighted = false;
    bool hovered = false;
    bool overDeleteButton = false;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxVersionCard)
};
