#include "UI/Arrange/ClubTrackRows.h"
#include "UI/Arrange/ExampleArrangement.h"
#include "UI/Kit/InstalledLook.h"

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
    bool invalidateAll() override { return invalidate ({ 1 << 14, 1 << 14 }); }
    bool invalidate (const juce::Rectangle<int>& part) override
    {
        area.add (part);
        return true;
    }
    void releaseResources() override {}

    juce::RectangleList<int>& area;
};
} // namespace

/** Sixty tracks over four hundred bars. */
static void fillWithLongPiece (QvxArrangeView& view)
{
    constexpr int bars = 400, trackCount = 60;
    fillWithExample (view);

    std::vector<RulerSection> sections;
    for (int start = 0; start < bars; start += ClubTrack::bars)
        for (auto section : ClubTrack::sections())
            if (start + section.startBar <= bars)
                sections.push_back (
                    { section.label, start + section.startBar, juce::jmin (bars + 1, start + section.toBar) });

    const auto extend = [] (auto& values, size_t length)
    {
        const auto original = values;
        for (size_t index = original.size(); ! original.empty() && index < length; ++index)
            values.push_back (original[index % original.size()]);
    };
    const auto shortTracks = ClubTrack::tracks();
    std::vector<TrackViewRow> tracks;
    for (size_t index = 0; index < trackCount; ++index)
    {
        auto& track = tracks.emplace_back (shortTracks[index % shortTracks.size()]);
        extend (track.laneValues, bars);
        extend (track.wavePeaks, static_cast<size_t> (bars * track.wavePointsPerBar));
    }

    view.setSections (std::move (sections));
    view.setTracks (std::move (tracks));
    view.showBars (bars, 1.0);
}

/** Measures what one change of the arrangement view costs until its picture stands again. */
template <typename Fill, typename Change>
static void measureRepaints (benchmark::State& state, juce::Point<int> size, Fill fill, Change change)
{
    const InstalledLook look;
    QvxArrangeView view;
    view.setVisible (true);
    view.setSize (size.x, size.y);
    fill (view);

    juce::RectangleList<int> dirty;
    view.setCachedComponentImage (new DirtyArea (dirty));
    juce::Image screen (juce::Image::RGB, size.x, size.y, true);

    int step = 0;
    for (auto _ : state)
    {
        dirty.clear();
        change (view, ++step);

        juce::Graphics g (screen);
        if (g.reduceClipRegion (dirty))
            view.paintEntireComponent (g, true);
        else
            state.SkipWithError ("Nothing was repainted");
    }
}

//==============================================================================
static void playheadStep (benchmark::State& state)
{
    // Far enough to move the line on the screen.
    measureRepaints (state,
                     { 1440, 900 },
                     fillWithExample,
                     [] (auto& view, int step) { view.setPlayheadBar (1.0 + step % 508 * 0.25); });
}

static void resizeStep (benchmark::State& state)
{
    measureRepaints (state,
                     { 2560, 1440 },
                     fillWithLongPiece,
                     [] (auto& view, int step) { view.setSize (2560 - step % 200, 1440 - step % 100); });
}

static void scrollStep (benchmark::State& state)
{
    measureRepaints (state,
                     { 2560, 1440 },
                     fillWithLongPiece,
                     [] (auto& view, int step) { view.showBars (200, 1.0 + step % 200); });
}

BENCHMARK (playheadStep)->Name ("arrange: paint a playhead step")->Unit (benchmark::kMillisecond);
BENCHMARK (resizeStep)->Name ("arrange: resize with 60 tracks and 400 bars")->Unit (benchmark::kMillisecond);
BENCHMARK (scrollStep)->Name ("arrange: scroll 60 tracks at 2560 pixels")->Unit (benchmark::kMillisecond);
