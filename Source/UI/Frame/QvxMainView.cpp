#include "Frame/QvxMainView.h"

#include "Import/AcceptedPaths.h"
#include "Kit/Callbacks.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"
#include "Kit/TabOnlyTraverser.h"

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
    showScreen (assistantScreen);
}

//==============================================================================
void QvxMainView::connectHeader()
{
    header.tabs.onTabChosen = [this] (int tab) { showScreen (tab == 1 ? arrangementScreen : assistantScreen); };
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
    assistant.onStepChanged = [this] (AssistantStep) { updateHint(); };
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

juce::String QvxMainView::currentHint() const
{
    const auto step = assistant.getCurrentStep();
    const auto canListen = step == AssistantStep::grid || step == AssistantStep::roles;
    return canListen ? TRANS ("Space play") : juce::String();
}

void QvxMainView::updateHint() { header.setHint (currentScreen == assistantScreen ? currentHint() : juce::String()); }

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
    showScreen (currentScreen); // for the header's hint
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
juce::Component& QvxMainView::shownScreen()
{
    return currentScreen == arrangementScreen ? static_cast<juce::Component&> (arrangeView) : assistant;
}

juce::Component* QvxMainView::frontPanel() const
{
    for (int i = getNumChildComponents(); --i >= 0;)
    {
        auto* part = getChildComponent (i);
        const auto* panel = dynamic_cast<FadingPanel*> (part);
        if (panel != nullptr ? panel->isOpen() : part == &tourOverlay && tourOverlay.isRunning())
            return part;
    }
    return nullptr;
}

/** The focus comes here from a panel that closes: another one may be open behind it. */
void QvxMainView::focusGained (FocusChangeType)
{
    if (auto* panel = frontPanel())
        panel->grabKeyboardFocus();
}

std::unique_ptr<juce::ComponentTraverser> QvxMainView::createKeyboardFocusTraverser()
{
    return std::make_unique<TabOnlyTraverser>();
}

bool QvxMainView::keyPressed (const juce::KeyPress& key)
{
    if (busyOverlay.isVisible())
        return false;
    if (tourOverlay.isRunning())
        return tourOverlay.keyPressed (key);

    if (key == juce::KeyPress (',', juce::ModifierKeys::ctrlModifier, 0))
    {
        aboutPanel.setOpen (false, true);
        callSafely (header.onSettingsClicked);
        return true;
    }

    // What lies behind an open panel hears no keys: Ctrl+Z in an editor would undo something that nobody sees.
    if (auto* panel = frontPanel())
        return (panel == &settingsPanel || panel == &aboutPanel) && panel->keyPressed (key);

    // A screen that has the focus itself was asked before this view.
    auto& screen = shownScreen();
    return screen.isVisible() && ! screen.hasKeyboardFocus (true) && screen.keyPressed (key);
}

bool QvxMainView::keyPressed (const juce::KeyPress& key, juce::Component*)
{
    if (hasKeyboardFocus (true))
        return false;

    // At the first start the tour is there before the window has the focus that it asks for.
    if (tourOverlay.isRunning())
        return tourOverlay.keyPressed (key);

    // The Tab key looks for the next control from here, and not from the window, which has none beside it.
    if (key.isKeyCode (juce::KeyPress::tabKey) && frontPanel() == nullptr && ! busyOverlay.isVisible())
        grabKeyboardFocus();
    return keyPressed (key);
}

//==============================================================================
static juce::StringArray acceptedPaths (const juce::StringArray& paths)
{
    juce::StringArray accepted;
    for (const auto& path : paths)
        if (folderHasAudioFiles (path))
            accepted.add (path);
    return accepted;
}

bool QvxMainView::isInterestedInFileDrag (const juce::StringArray& paths)
{
    return onFilesDropped != nullptr && (isIgnoredDrop == nullptr || ! isIgnoredDrop (paths))
           && ! busyOverlay.isVisible() && ! isCurrentlyBlockedByAnotherModalComponent()
           && ! acceptedPaths (paths).isEmpty();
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
    if (isInterestedInFileDrag (paths))
        callSafely (onFilesDropped, acceptedPaths (paths));
}

//==============================================================================
void flushPendingRepaints (const juce::Component& component)
{
    if (auto* peer = component.getPeer())
        peer->performAnyPendingRepaintsNow();
}
