#include "Kit/QuorvexLookAndFeel.h"
#include "UI/Arrange/ExampleArrangement.h"

#include <benchmark/benchmark.h>

namespace
{
/** Stands in for the screen: collects what a component asks to have painted again. */
struct DirtyArea : juce::CachedComponentImage
{
    explicit DirtyArea (juce::RectangleList<int>& collected)
        : area (collected)
    {
    }

    void paint (juce::Graphics&) override {}
    bool invalidateAll() override { return true; }
    bool invalidate (const juce::Rectangle<int>& part) override
    {
        area.add (part);
        return true;
    }
    void releaseResources() override {}

    juce::RectangleList<int>& area;
};
} // namespace

static void playheadStep (benchmark::State& state)
{
    QuorvexLookAndFeel look;
    juce::LookAndFeel::setDefaultLookAndFeel (&look);
    {
        QvxArrangeView view;
        view.setVisible (true);
        view.setSize (1440, 900);
        fillWithExample (view);

        juce::RectangleList<int> dirty;
        view.setCachedComponentImage (new DirtyArea (dirty));
        juce::Image screen (juce::Image::RGB, view.getWidth(), view.getHeight(), true);

        auto bar = 1.0;
        for (auto _ : state)
        {
            dirty.clear();
            bar = bar < 128.0 ? bar + 0.25 : 1.0; // far enough to move the line on the screen
            view.setPlayheadBar (bar);

            juce::Graphics g (screen);
            if (g.reduceClipRegion (dirty))
                view.paintEntireComponent (g, true);
            else
                state.SkipWithError ("Nothing was repainted");
        }
    }
    juce::LookAndFeel::setDefaultLookAndFeel (nullptr);
}

BENCHMARK (playheadStep)->Name ("paint a playhead step")->Unit (benchmark::kMillisecond);
