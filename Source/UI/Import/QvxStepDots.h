#pragma once

#include <JuceHeader.h>

/** Steps in a row, each a dot with its title, joined by lines. A link at the end can lead past them. The line into the
    current step can fill up, with a light that runs along it while work goes on. */
class QvxStepDots : public juce::Component
{
public:
    enum class StepState
    {
        upcoming,
        done,
        current,
        placeholder ///< stands for steps that aren't known yet
    };

    struct Step
    {
        juce::String title;
        juce::String caption; ///< second line; may be empty
        StepState state = StepState::upcoming;
    };

    /** Called with the index of a step that was clicked, in whatever state. */
    std::function<void (int)> onStepClicked;
    std::function<void()> onLinkClicked;

    void setSteps (std::vector<Step> newSteps);

    /** All steps before the given one are done, all after it upcoming. */
    void setCurrentStep (int index);

    /** Shows larger dots with the steps' numbers. */
    void setNumbered (bool shouldBeNumbered);

    /** Highlights the step under the mouse. */
    void setHighlightHover (bool shouldHighlight);

    /** Shows the link; an empty text takes it away. */
    void setLinkText (const juce::String& newText);

    /** Lets the light run. */
    void setAnimated (bool shouldBeAnimated);

    /** Fills a part of the line, 0 to 1; a negative one leaves it empty. */
    void setProgress (double newProgress);

    int getPreferredHeight() const;

    /** What the steps cover, without the link. */
    juce::Rectangle<int> getStepsArea() const;

    void paint (juce::Graphics& g) override;
    void resized() override;
    void mouseMove (const juce::MouseEvent& event) override;
    void mouseExit (const juce::MouseEvent& event) override;
    void mouseUp (const juce::MouseEvent& event) override;

private:
    /** Where a step stands. */
    struct Cell
    {
        juce::Rectangle<int> area; ///< dot and texts
        juce::Rectangle<int> connector; ///< the line from the step before
    };

    static constexpr int captionHeight = 11;
    static constexpr int textGap = 8; ///< between a dot and its texts

    int dotSize() const { return numbered ? 18 : 10; }
    int sideRoom() const { return highlightHover ? 8 : 0; }
    int verticalRoom() const { return highlightHover ? 6 : 0; }
    bool hasCaptions() const;
    juce::Font titleFont (bool isCurrent) const;
    int stepWidth (const Step& step) const;
    int linkWidth() const;
    void computeCells();
    void layoutLink();
    void changeLayout();

    int currentStep() const;
    int pulseTarget() const;
    void repaintPulseTarget();
    void updateTimer();
    void moveLight();

    int stepAt (juce::Point<int> point) const;
    bool isOverLink (juce::Point<int> point) const;
    void hoverOver (int step, bool isOnLink);

    void paintConnector (juce::Graphics& g, int index) const;
    void paintLight (juce::Graphics& g, juce::Rectangle<int> line) const;
    void paintStep (juce::Graphics& g, int index) const;
    void paintDot (juce::Graphics& g, int index, juce::Rectangle<int> dot, bool isHighlighted) const;
    void paintTexts (juce::Graphics& g, int index, juce::Rectangle<int> area, bool isHighlighted) const;
    void drawLink (juce::Graphics& g) const;

    std::vector<Step> steps;
    std::vector<Cell> cells; ///< one for each step, unless there is no room at all
    bool numbered = false;
    bool highlightHover = false;

    juce::String linkText;
    juce::Rectangle<int> linkArea, linkLine;

    int hoverIndex = -1;
    bool overLink = false;

    bool animated = false;
    double progress = -1.0;
    double phase = 0.5; ///< where the moving light is, 0 to 1 along the line
    juce::TimedCallback timer { [this] { moveLight(); } };
};
