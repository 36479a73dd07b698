#pragma once

#include "Kit/QvxAnimatedValue.h"

#include <JuceHeader.h>

/** A panel over the whole window: it dims the screens, shows a box in front of them, and fades in and out. Escape and a
    click beside the box close it, and the Tab key stays inside it. It starts closed. */
class FadingPanel : public juce::Component
{
public:
    /** Called when the user has closed the panel. */
    std::function<void()> onClose;

    void setOpen (bool shouldBeOpen, bool animate);

    /** Opens the panel in front of all others and gives it the keyboard; does nothing while it is open. */
    void open (bool animate);

    /** What the user's ways of closing do: the panel fades out, then `onClose`. */
    void closeAndNotify();

    /** Whether the panel is meant to be open; true from the start of the fade in to the start of the fade out. */
    bool isOpen() const { return shown; }

    bool keyPressed (const juce::KeyPress& key) override;
    void mouseUp (const juce::MouseEvent& event) override;
    std::unique_ptr<juce::ComponentTraverser> createKeyboardFocusTraverser() override;

protected:
    enum class Look
    {
        page, ///< settings, about, help: a dark box, 220 ms, soft at the end
        editor ///< templates, genres: a lighter box, 180 ms at one speed
    };

    explicit FadingPanel (Look panelLook);

    /** The box inside the panel, for its present size. */
    virtual juce::Rectangle<int> panelBounds() const = 0;

    /** Dims the screens and draws the empty box. */
    void paintPanel (juce::Graphics& g, juce::Colour outline) const;

    float cornerSize() const;

    /** Called when the panel has gone out of sight. */
    virtual void fadedOut() {}

private:
    void focusControlAtEnd (bool first);
    void fade();
    void showOpacity();

    const Look look;
    bool shown = false;
    QvxAnimatedValue opacity;
    juce::TimedCallback timer { [this] { fade(); } };
};
