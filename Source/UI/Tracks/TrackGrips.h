#pragma once

#include <JuceHeader.h>

/** The grip with which a track row is dragged to another place. */
class QvxReorderGrip : public juce::Component, public juce::TooltipClient
{
public:
    std::function<void()> onStart;

    /** Called with the height of the mouse in the grip. */
    std::function<void (int)> onDrag;
    std::function<void()> onEnd;

    QvxReorderGrip();

    juce::String getTooltip() override;
    void paint (juce::Graphics& g) override;
    void mouseDrag (const juce::MouseEvent& event) override;
    void mouseUp (const juce::MouseEvent& event) override;

private:
    bool dragging = false;
};

/** The grip with which a track's audio is dragged into another program.

    The file either lies ready, or the owner prepares it when the user asks for it: with a click, or with a drag that then
    only starts the work. A ring around the grip shows how far it is, and the next drag takes the finished file along. */
class QvxTrackDragGrip : public juce::Component, public juce::TooltipClient
{
public:
    /** Called when the file must be prepared. The answers are `setDragProgress`, then `setDragFile` or `setDragFailed`. */
    std::function<void()> onDragFileWanted;

    /** Called when `hasFailed` has changed. */
    std::function<void()> onFailureChanged;

    QvxTrackDragGrip();

    /** A file that lies ready. */
    void setSourceFile (const juce::File& file);

    /** Is asked for a file when a drag begins and there is none yet. */
    void setDragFileProvider (std::function<juce::File()> newProvider);

    /** Whether the owner prepares the file. */
    void setDragRenderNeeded (bool isNeeded);

    void setDragProgress (int percent);
    void setDragFile (const juce::File& file);
    void setDragFailed();
    void clearDragState();
    bool hasFailed() const { return dragState == failed; }

    juce::String getTooltip() override;
    void paint (juce::Graphics& g) override;
    void mouseDown (const juce::MouseEvent& event) override;
    void mouseDrag (const juce::MouseEvent& event) override;
    void mouseUp (const juce::MouseEvent& event) override;

private:
    static constexpr int idle = -1, failed = -2, complete = 100;

    void show (int newState);
    void requestDragFile();
    void dragOut();
    bool canBeDragged() const;

    juce::File dragFile;
    std::function<juce::File()> provider;
    int dragState = idle; ///< or how much of the file is prepared, in percent
    bool renderNeeded = false;
    bool fileReady = false; ///< the prepared file
    bool renderRequested = false; ///< since the last press
    bool externalDragActive = false;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxTrackDragGrip)
};
