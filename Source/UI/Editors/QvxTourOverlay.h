#pragma once

#include "Kit/QvxButton.h"

/** One stop of the guided tour. */
struct TourStep
{
    juce::String title;
    juce::String text;
    std::function<void()> onEnter; ///< brings what the step is about onto the screen; may be empty
    std::function<juce::Rectangle<int>()> target; ///< the area to point at, within the overlay; empty for none
};

/** Lies over the whole window and explains it step by step: everything is dimmed but the part that a step is about, and
    a card beside that part tells what it is for. It is hidden while no tour runs. */
class QvxTourOverlay : public juce::Component
{
public:
    /** Called once for each tour: true when the user went through to the end. */
    std::function<void (bool completed)> onFinished;

    QvxTourOverlay();

    void start (std::vector<TourStep> newSteps);
    void goToStep (int index);
    void next(); ///< after the last step the tour is completed
    void back();
    void skip();
    bool isRunning() const { return running; }

    /** Looks up the texts of the buttons again after a change of the interface language. */
    void refreshTexts();

    void paint (juce::Graphics& g) override;
    void resized() override;
    bool keyPressed (const juce::KeyPress& key) override;

private:
    struct CardAreas
    {
        juce::Rectangle<int> title, text, buttons;
    };

    void finish (bool completed);
    const TourStep* currentStep() const;
    void layoutCard();
    int titleBlockHeight() const;
    CardAreas cardAreas() const;
    void paintCard (juce::Graphics& g) const;

    std::vector<TourStep> steps;
    int stepIndex = 0;
    bool running = false;
    juce::Rectangle<int> spotlight, card;

    QvxButton backButton { {}, QvxButton::Style::quiet };
    QvxButton nextButton { {}, QvxButton::Style::primary };
    QvxButton skipButton { {}, QvxButton::Style::quiet };

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxTourOverlay)
};

/** Finds the place for a card beside a target: below it, else above, left or right. Without a target, or without room,
    the card is centred; then it also shrinks to what fits. */
juce::Rectangle<int> placeTourCard (juce::Rectangle<int> bounds, juce::Rectangle<int> target, int width, int height);
