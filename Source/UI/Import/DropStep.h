#pragma once

#include "Import/AssistantSteps.h"
#include "Import/QvxDropZone.h"
#include "Import/QvxExampleTiles.h"
#include "Import/QvxRecentFolders.h"
#include "Import/QvxStepDots.h"
#include "Kit/QvxButton.h"

/** How far a load has come. */
enum class LoadStage
{
    notStarted,
    reading,
    read, ///< but not measured
    analysing,
    finished
};

/** The assistant's first step: it takes the material and shows how its load goes on. */
class DropStep : public juce::Component
{
public:
    DropStep();

    // The parts that the user acts on; the assistant connects them.
    QvxDropZone dropZone;
    QvxExampleTiles exampleTiles;
    QvxRecentFolders recentFolders;
    QvxButton pathButton; ///< takes the material for the other kind
    QvxButton cancelButton;

    void setMaterial (MaterialKind newKind, int newTrackCount);
    void setExamples (std::vector<QvxExampleTiles::Tile> tiles);
    void setRecentFolders (std::vector<QvxRecentFolders::Entry> folders);

    // The load.
    void setLoadStage (LoadStage newStage);
    void setProgress (const juce::String& title, const juce::String& detail, double fraction);
    void setBusy (bool isBusy);
    void setCancelling (bool isCancelling);

    /** Looks up all texts again after a change of the interface language. */
    void refreshTexts();

    void paint (juce::Graphics& g) override;
    void resized() override;

private:
    juce::String materialHeadline() const;
    juce::String materialDetail() const;
    void updateCancelButton();
    juce::Rectangle<int> layoutDropZone (juce::Rectangle<int> area);

    MaterialKind kind = MaterialKind::unknown;
    int trackCount = 0;
    LoadStage stage = LoadStage::notStarted;
    juce::String progressTitle, progressDetail;
    bool busy = false;
    bool cancelling = false;

    QvxStepDots progressDots;
    juce::Rectangle<int> materialCard, progressCard;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (DropStep)
};
