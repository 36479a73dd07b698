#include "Arrange/QvxArrangeView.h"

#include "Basics/Placeholders.h"
#include "Kit/Callbacks.h"

// The tracks of the arrangement view: their order, mutes, solos and volumes.

void QvxArrangeView::setTracks (std::vector<TrackViewRow> newTracks)
{
    tracks = std::move (newTracks);
    trackMutes.resize (tracks.size());
    trackGains.resize (tracks.size(), 1.0f);
    showTrackOrder();
}

void QvxArrangeView::showTrackOrder()
{
    trackOrder.recomputeTrackOrder (tracks);
    trackArea.setTracks (trackOrder.inRowOrder (tracks), sections, visibleRange);

    for (int row = 0; row < trackOrder.getNumRows(); ++row)
    {
        const auto track = static_cast<size_t> (trackAtRow (row));
        trackArea.setRowMuted (row, trackMutes[track]);
        trackArea.setRowGain (row, trackGains[track]);
    }

    soloTracks.resize (tracks.size());
    showSolos();
    resized();
}

void QvxArrangeView::setTrackSortMode (QvxTrackSort::Mode mode)
{
    if (! trackOrder.setMode (mode))
        return;

    ruler.setSortSelection (mode);
    showTrackOrder();
}

void QvxArrangeView::resetTrackOrder()
{
    trackOrder.reset();
    soloTracks.assign (tracks.size(), false);
    showSolos();
    ruler.setCustomSortAvailable (false);
    ruler.setSortSelection (trackOrder.getMode());
}

void QvxArrangeView::restoreTrackOrder (std::vector<juce::String> names, bool isShown)
{
    ruler.setCustomSortAvailable (! names.empty());
    trackOrder.setCustomOrder (std::move (names));

    if (isShown && trackOrder.setMode (QvxTrackSort::custom))
        ruler.setSortSelection (QvxTrackSort::custom);
}

void QvxArrangeView::rowMoved (int from, int to)
{
    if (! trackOrder.moveRow (from, to, tracks))
        return;

    ruler.setCustomSortAvailable (true);
    ruler.setSortSelection (QvxTrackSort::custom);
    showTrackOrder();
    callSafely (onTrackSortChanged, QvxTrackSort::custom);
}

//==============================================================================
void QvxArrangeView::setTrackMutes (std::vector<bool> mutes)
{
    trackMutes = std::move (mutes);
    trackMutes.resize (tracks.size());
    for (int row = 0; row < trackOrder.getNumRows(); ++row)
        trackArea.setRowMuted (row, trackMutes[static_cast<size_t> (trackAtRow (row))]);
}

void QvxArrangeView::setTrackGains (std::vector<float> gains)
{
    trackGains = std::move (gains);
    trackGains.resize (tracks.size(), 1.0f);
    for (int row = 0; row < trackOrder.getNumRows(); ++row)
        trackArea.setRowGain (row, trackGains[static_cast<size_t> (trackAtRow (row))]);
}

void QvxArrangeView::setSoloTracks (std::vector<bool> soloedTracks)
{
    soloTracks = std::move (soloedTracks);
    soloTracks.resize (tracks.size());
    showSolos();
}

void QvxArrangeView::userSetsSoloTracks (std::vector<bool> soloedTracks)
{
    setSoloTracks (std::move (soloedTracks));
    callSafely (onSoloChanged, soloTracks);
}

void QvxArrangeView::showSolos()
{
    const auto soloedRows = trackOrder.inRowOrder (soloTracks);
    trackArea.setSoloRows (soloedRows);

    const auto first = std::find (soloedRows.begin(), soloedRows.end(), true);
    const auto count = std::count (first, soloedRows.end(), true);
    if (count > 1)
        transportBar.setSoloName (
            fillPlaceholders (TRANS ("NUM tracks"), { { "NUM", juce::String (static_cast<int> (count)) } }));
    else
        transportBar.setSoloName (count == 1 ? trackArea.getRowName (static_cast<int> (first - soloedRows.begin()))
                                             : juce::String());
}

void QvxArrangeView::soloOnlyTrack (int track)
{
    std::vector<bool> only (tracks.size());
    if (juce::isPositiveAndBelow (track, only.size()))
        only[static_cast<size_t> (track)] = true;
    userSetsSoloTracks (std::move (only));
}

void QvxArrangeView::soloClicked (int row, bool ctrlHeld)
{
    const auto track = trackAtRow (row);
    if (track < 0)
        return;

    auto soloed = soloTracks;
    const auto wasSoloed = soloed[static_cast<size_t> (track)];
    if (ctrlHeld)
    {
        const auto wasAlone = wasSoloed && std::count (soloed.begin(), soloed.end(), true) == 1;
        soloOnlyTrack (wasAlone ? -1 : track);
        return;
    }

    soloed[static_cast<size_t> (track)] = ! wasSoloed;
    userSetsSoloTracks (std::move (soloed));
}

//==============================================================================
void QvxArrangeView::setTrackLevels (const std::vector<float>& levels)
{
    trackArea.setRowLevels (levels.empty() ? levels : trackOrder.inRowOrder (levels));
}

void QvxArrangeView::setTransitionBadges (std::vector<std::vector<TransitionBadge>> badgesOfTracks)
{
    badgesOfTracks.resize (tracks.size());
    for (size_t track = 0; track < tracks.size(); ++track)
        tracks[track].badges = badgesOfTracks[track];

    trackArea.setTransitionBadges (trackOrder.inRowOrder (badgesOfTracks));
}
