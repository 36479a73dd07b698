#include "Frame/QvxMainView.h"

#include "Import/AcceptedPaths.h"
#include "Kit/Callbacks.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"

static constexpr int headerHeight = 38;

QvxMainView::QvxMainView()
{
    addAndMakeVisible (header);
    addChildComponent (arrangeView);
    addChildComponent (assistant);
    for (auto* panel : panels)
        addChildComponent (panel);

    connectHeader();
    connectScreens();

    setTooltipsEnabled (true);
    setWantsKeyboardFocus (true);
    addMouseListener (this, true); // hears of every click inside
    arrangeView.addKeyListener (this);
    assistant.addKeyListener (this);
    juce::Desktop::getInstance().addFocusChangeListener (this);
    showScreen (assistantScreen);
}

QvxMainView::~QvxMainView() { juce::Desktop::getInstance().removeFocusChangeListener (this); }

//==============================================================================
void QvxMainView::connectHeader()
{
    onArrangementChosen = [this] { showScreen (arrangementScreen); };
    header.tabs.onTabChosen = [this] (int tab)
    { tab == 1 ? callSafely (onArrangementChosen) : showScreen (assistantScreen); };
    header.onSettingsClicked = [this] { settingsPanel.open (true); };
    header.scaleDropdown.onChange = [this] (int)
    {
        const auto percent =
            header.scaleDropdown.getSelectedText().upToFirstOccurrenceOf ("%", false, false).getDoubleValue();
        callSafely (onScaleChosen, percent > 0.0 ? percent / 100.0 : 1.0);
    };
}

void QvxMainView::connectScreens()
{
    arrangeView.onLoadStems = [this] { showScreen (assistantScreen); };

    assistant.onSkip = [this] { showScreen (arrangementScreen); };
    assistant.onBuild = [this] { showScreen (arrangementScreen); };
    assistant.onStepChanged = [this] (AssistantStep)
    {
        updateHint();
        callSafely (onStepChanged);
    };
    assistant.onHelp = [this]
    {
        helpPanel.open (true);
        helpPanel.showPage (static_cast<int> (assistant.getCurrentStep()));
    };
}

//==============================================================================
void QvxMainView::showScreen (int screen)
{
    const auto isNew = std::exchange (currentScreen, screen) != screen;
    arrangeView.setVisible (screen == arrangementScreen);
    assistant.setVisible (screen == assistantScreen);

    const auto isArrangement = screen == arrangementScreen;
    header.tabs.setCurrentTab (isArrangement ? 1 : 0, false);
    header.tabs.setActiveColour (isArrangement ? Palette::raised : Palette::surface);
    updateHint();

    if (isNew)
        callSafely (onScreenChanged);
}

bool QvxMainView::isShowingStep (AssistantStep step) const
{
    return currentScreen == assistantScreen && assistant.getCurrentStep() == step;
}

juce::String QvxMainView::currentHint() const
{
    const auto step = assistant.getCurrentStep();
    const auto spacePlays = step == AssistantStep::grid || step == AssistantStep::roles;
    if (audioMissing && (spacePlays || step == AssistantStep::sections))
        return TRANS ("No audio device");
    return spacePlays ? TRANS ("Space play") : juce::String();
}

void QvxMainView::updateHint() { header.setHint (currentScreen == assistantScreen ? currentHint() : juce::String()); }

void QvxMainView::setAudioMissing (bool isMissing)
{
    if (std::exchange (audioMissing, isMissing) == isMissing)
        return;

    arrangeView.getTransportBar().setAudioMissing (isMissing);
    updateHint();
}

void QvxMainView::setTooltipsEnabled (bool shouldBeEnabled)
{
    constexpr int delayMs = 700;
    if (shouldBeEnabled != areTooltipsEnabled())
        tooltipWindow = shouldBeEnabled ? std::make_unique<juce::TooltipWindow> (this, delayMs) : nullptr;
}

void QvxMainView::startTour (const TourCallbacks& callbacks)
{
    const auto areaOf = [this] (juce::Component& part)
    { return [this, &part] { return getLocalArea (&part, part.getLocalBounds()); }; };
    const auto tabArea = [this] (int tab)
    { return [this, tab] { return getLocalArea (&header.tabs, header.tabs.getTabBounds (tab)); }; };

    TourStage stage;
    stage.showScreen = [this] (int screen) { showScreen (screen); };
    stage.expandSideDock = [this] { arrangeView.setSideDockCollapsed (false); };
    stage.importTab = tabArea (0);
    stage.arrangementTab = tabArea (1);
    stage.assistantSteps = [this] { return getLocalArea (&assistant, assistant.getStepsArea()); };
    stage.versionBar = areaOf (arrangeView.getVersionBar());
    stage.sectionRuler = areaOf (arrangeView.getRuler());
    stage.sideDock = areaOf (arrangeView.getSideDock());
    stage.exportButton = areaOf (arrangeView.getTransportBar().getExportButton());
    startGuidedTour (tourOverlay, stage, currentScreen, callbacks);
}

void QvxMainView::refreshTexts()
{
    header.refreshTexts();
    arrangeView.refreshTexts();
    assistant.refreshTexts();
    settingsPanel.refreshTexts();
    aboutPanel.refreshTexts();
    helpPanel.refreshTexts();
    templateEditor.refreshTexts();
    genreEditor.refreshTexts();
    saveTemplateOverlay.refreshTexts();
    tourOverlay.refreshTexts();
    updateHint();
}

//==============================================================================
void QvxMainView::resized()
{
    auto screen = getLocalBounds();
    header.setBounds (screen.removeFromTop (headerHeight));
    arrangeView.setBounds (screen);
    assistant.setBounds (screen);

    for (auto* panel : panels)
        panel->setBounds (getLocalBounds());
}

void QvxMainView::paint (juce::Graphics& g) { g.fillAll (Palette::background); }

void QvxMainView::paintOverChildren (juce::Graphics& g)
{
    if (! dropHover)
        return;

    g.fillAll (Palette::scrim);
    g.setColour (Palette::text);
    g.setFont (plainFont (15.0f));
    g.drawText (TRANS ("Drop loops, stems or a track here"), getLocalBounds(), juce::Justification::centred);
}

//==============================================================================
bool QvxMainView::accepts (const juce::StringArray& paths) const
{
    return onFilesDropped != nullptr && (isIgnoredDrop == nullptr || ! isIgnoredDrop (paths))
           && ! busyOverlay.isVisible() && ! isCurrentlyBlockedByAnotherModalComponent()
           && ! acceptedPaths (paths).isEmpty();
}

/** JUCE asks once for each part of the window that a drag comes over, and keeps a refusal even beyond the drop: the next drag
    over the same part would be refused unseen. */
bool QvxMainView::isInterestedInFileDrag (const juce::StringArray& paths)
{
    if (accepts (paths))
        return true;

    constexpr int soon = 200;
    dragQuestion.start (soon,
                        [this, paths]
                        {
                            juce::ComponentPeer::DragInfo drag;
                            drag.files = paths;
                            if (auto* peer = getPeer())
                                peer->handleDragExit (drag);
                        });
    return false;
}

void QvxMainView::setDropHover (bool isOver)
{
    dropHover = isOver;
    repaint();
}

void QvxMainView::fileDragEnter (const juce::StringArray&, int, int) { setDropHover (true); }
void QvxMainView::fileDragExit (const juce::StringArray&) { setDropHover (false); }

void QvxMainView::filesDropped (const juce::StringArray& paths, int, int)
{
    setDropHover (false);
    if (accepts (paths))
        callSafely (onFilesDropped, acceptedPaths (paths));
}

//==============================================================================
void flushPendingRepaints (const juce::Component& component)
{
    if (auto* peer = component.getPeer())
        peer->performAnyPendingRepaintsNow();
}
