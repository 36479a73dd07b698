#include "Exporting/ExportWindow.h"

#include "Support/FindButton.h"
#include "Support/MessageLoop.h"

#include <gtest/gtest.h>

/** An export that goes on until somebody cancels it. */
static ExportTask endlessTask (std::atomic<bool>& cleanedUp)
{
    return { "Endless",
             "Beginning",
             [] (int done, int total, const juce::String&) { return juce::String (done) + "/" + juce::String (total); },
             [&cleanedUp] (const CancelFlag& cancelled, const ExportProgress& progress)
             {
                 while (! isRaised (cancelled))
                 {
                     progress (1, 2, {});
                     juce::Thread::sleep (1);
                 }

                 cleanedUp = true;
                 return ExportOutcome { "Cancelled" };
             } };
}

TEST (ExportWindow, ShowsProgressUntilTheUserCancels)
{
    juce::Component centre;
    std::atomic<bool> cleanedUp = false;
    juce::String outcome;
    std::unique_ptr<ExportWindow> window;
    window = std::make_unique<ExportWindow> (endlessTask (cleanedUp),
                                             centre,
                                             [&] (const ExportOutcome& ended)
                                             {
                                                 window.reset();
                                                 outcome = ended.title;
                                             });

    auto* const alert = dynamic_cast<juce::AlertWindow*> (juce::Component::getCurrentlyModalComponent());
    ASSERT_TRUE (alert != nullptr);
    findButton (*alert, "Cancel")->triggerClick();
    EXPECT_TRUE (waitUntil ([&] { return outcome.isNotEmpty(); }));
    EXPECT_EQ (outcome, "Cancelled");
    EXPECT_TRUE (cleanedUp);
}

TEST (ExportWindow, AClosedProgramWaitsForTheCleanUp)
{
    juce::Component centre;
    std::atomic<bool> cleanedUp = false;
    {
        const ExportWindow window (endlessTask (cleanedUp), centre, [] (const ExportOutcome&) { FAIL(); });
    }
    EXPECT_TRUE (cleanedUp);
}
