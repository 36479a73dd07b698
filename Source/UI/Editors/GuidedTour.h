#pragma once

#include "Editors/QvxTourOverlay.h"

/** The screens that the tour leads through. Areas are asked for when a step is shown, and lie within the overlay. */
struct TourStage
{
    std::function<void (int screen)> showScreen; ///< 0 the arrangement, 1 the import assistant
    std::function<void()> expandSideDock;

    std::function<juce::Rectangle<int>()> importTab, arrangementTab;
    std::function<juce::Rectangle<int>()> assistantSteps;
    std::function<juce::Rectangle<int>()> versionBar, sectionRuler, sideDock, exportButton;
};

/** What the window does for the tour. */
struct TourCallbacks
{
    std::function<void (bool show)> showDemo; ///< puts example versions on an empty shelf, or takes them away
    std::function<void (bool completed)> finished;
};

/** Leads a new user from the import to the export. At the end the screen of before is shown again. */
void startGuidedTour (QvxTourOverlay& overlay, const TourStage& stage, int shownScreen, const TourCallbacks& callbacks);
