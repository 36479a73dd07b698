#pragma once

#include <JuceHeader.h>

// What the main window tells the views, and the views each other. Bars are numbered from 1; `toBar` is the first bar
// after a range.

/** One section of the shown piece, as the section ruler marks it. */
struct RulerSection
{
    juce::String label;
    int startBar = 1;
    int toBar = 1;
};

namespace QvxSectionRows
{
/** One section of a finished mix in the section editor. It reaches up to the next one. */
struct Section
{
    int startBar = 1;
    juce::String word; ///< the section's word in the chosen genre
    juce::String key; ///< what the word means to the planner; may be empty
    bool nameChosen = false; ///< picked by the user, not detected
};
} // namespace QvxSectionRows

/** One transition effect of a track before a drop. It is a filter sweep when it is neither roll nor swell. */
struct TransitionBadge
{
    double fromBar = 1.0;
    double toBar = 1.0;
    bool roll = false; ///< a repeated snippet
    float level = 1.0f; ///< of a roll, against the loudest roll of the track
    bool swell = false; ///< a reversed tail that swells up
    bool on = false;
    int dropBar = 0; ///< the drop that the effect leads into
    double peak = 0.25; ///< of a sweep: where its curve is highest, as a part of its span
    double depth = 1.0; ///< of a sweep: how high that is, 0 to 1
    std::vector<float> curve; ///< of a sweep: its course over the span, 0 to 1
    double sweepFromBar = 0.0;
    double sweepToBar = 0.0;
};

/** One track as a row of the arrangement view. */
struct TrackViewRow
{
    juce::String name;
    int role = 0; ///< as `QuorvexLookAndFeel::Role` numbers them
    std::vector<float> sectionActivity; ///< 0 to 1 for each section; counts when there are no lane values
    std::vector<float> laneValues; ///< 0 to 1 for each bar
    std::vector<float> wavePeaks; ///< the picture of the track's sound
    int wavePointsPerBar = 0;
    float wavePeak = 0.0f; ///< the highest of the wave peaks
    /** For each bar: 0 silent, 1 plays, 2 plays in the original only, 3 plays in this version only. */
    std::vector<std::uint8_t> barChanges;
    std::vector<TransitionBadge> badges;
    juce::String note; ///< a remark written into the lane
    juce::String sourceName; ///< path of the track's audio file; empty when there is none
};

/** One finding as the findings list, the findings bar and the ruler show it. */
struct FindingRow
{
    juce::String title;
    juce::String caption; ///< what was found, in one line
    juce::String detail; ///< why that matters and what to try
    juce::String action; ///< label of a button that helps; empty for none
    int fromBar = 1;
    int toBar = 1;
    int tone = 1; ///< 0 bad, 1 warn, 2 good: see `Palette::toneColour`
};

/** One card of the version shelf. */
struct VersionCardInfo
{
    static constexpr int curveSamples = 48; ///< columns in which a card draws its curves

    juce::String title;
    juce::String subtitle;
    juce::String barText; ///< the line about its length
    std::vector<float> energyCurve; ///< 0 to 1 over the whole length
    /** Where bars play that came from elsewhere, as parts of the length. */
    std::vector<std::pair<float, float>> movedSpans;
    juce::String description; ///< the tooltip; the card has one of its own when this is empty
    bool isOriginal = false; ///< the piece as it arrived
    std::vector<float> meanGainCurve; ///< how much of the material plays, bar by bar
    std::vector<float> originalCurve; ///< the same for the piece as it arrived
    float deltaScale = 0.0f; ///< largest difference on the shelf; 0 when there is none to draw

    /** Whether the card can be compared with the original. */
    bool hasDifference() const;

    /** How much more than the original plays at a sample, 0 to `curveSamples`. */
    float energyDeltaAt (int sample) const;

    /** A curve of any length at a sample, 0 to `curveSamples`. */
    static float sampleCurve (const std::vector<float>& curve, int sample);
};

/** Gives all cards the scale at which their differences can be compared by eye. */
void setCardDeltaScale (std::vector<VersionCardInfo>& cards);

/** One section of a plan. */
struct PlanRow
{
    juce::String word;
    int bars = 0;
};

/** A template, or a built version, laid out at its length. */
struct TemplatePlan
{
    juce::String name;
    int noteCount = 0; ///< remarks of the planner on a built version
    std::vector<PlanRow> sections;
};

int totalTemplateRowBars (const std::vector<PlanRow>& sections);
