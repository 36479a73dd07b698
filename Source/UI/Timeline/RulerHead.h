#pragma once

#include "Kit/QvxSegmented.h"
#include "Timeline/QvxTrackSort.h"

/** The column at the left of the section ruler: what puts the track rows in order, what can be done with the sections,
    and a notice about them. Everything in it starts hidden. */
class RulerHead : public juce::Component
{
public:
    std::function<void (QvxTrackSort::Mode)> onSortChosen;
    std::function<void()> onResetSections;
    std::function<void()> onSaveAsTemplate;

    RulerHead();
    ~RulerHead() override;

    void setSortControlVisible (bool shouldBeVisible);

    /** Selecting the user's own order makes it available. */
    void setSortSelection (QvxTrackSort::Mode mode);
    void setCustomSortAvailable (bool isAvailable);

    void setResetVisible (bool shouldBeVisible);
    void setSaveVisible (bool shouldBeVisible);
    bool isResetVisible() const;
    bool isSaveVisible() const;

    /** Shows a short text with a longer one as its tooltip; an empty text takes the notice away. */
    void showNotice (const juce::String& text, const juce::String& tooltip);
    juce::String getNoticeText() const;
    juce::String getNoticeTooltip() const;

    void refreshTexts();
    void resized() override;

private:
    class Button;
    class NoticeLabel;

    void setButtonVisible (Button& button, bool shouldBeVisible);
    void layoutHeadButtons (juce::Rectangle<int> row);

    QvxSegmented sortControl { { "By name", "By role", "Custom" } };
    const std::unique_ptr<Button> resetButton, saveButton;
    const std::unique_ptr<NoticeLabel> notice;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (RulerHead)
};
