#include "Arrange/QvxSideControls.h"

#include "Kit/Callbacks.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"
#include "Kit/Paragraphs.h"

static constexpr int snippetStep = 4; ///< between two choices of the number of snippets

static juce::StringArray sourceNames() { return { TRANS ("vocal"), TRANS ("drums"), TRANS ("harmony") }; }
static juce::StringArray strengthNames() { return { TRANS ("subtle"), TRANS ("normal"), TRANS ("strong") }; }
static juce::StringArray rebuildModeNames() { return { TRANS ("Fix problems"), TRANS ("Rebuild") }; }
static juce::StringArray breakdownDepthNames() { return { TRANS ("Deep"), TRANS ("Medium"), TRANS ("Light") }; }
static juce::StringArray sectionThinningNames()
{
    return { TRANS ("Off"), TRANS ("Light"), TRANS ("Medium"), TRANS ("Strong") };
}

static juce::Font hintFont() { return plainFont (10.0f); }
static juce::String hintText()
{
    return TRANS (
        "The snippet rolls into the drop, the filter sweep opens there again, and a fill ends on the bar before it");
}

static juce::String panelTooltip()
{
    return TRANS ("Choices used only for this rebuild, not settings for the program");
}

//==============================================================================
QvxSideControls::QvxSideControls()
    : genre ({ "Electronic", "Pop", "Hip-Hop", "Rock" }),
      templates ({ "Club, long intro", "Radio edit", "Festival" }),
      manageTemplates ("Manage templates", IconKind::list, QvxIconButton::Shape::square, QvxIconButton::Style::raised),
      saveTemplate ("Save as template", IconKind::plus, QvxIconButton::Shape::square, QvxIconButton::Style::raised),
      targetBars ({}),
      rebuildMode (rebuildModeNames()),
      breakdownDepth (breakdownDepthNames()),
      sectionThinning (sectionThinningNames()),
      rollSource (sourceNames()),
      snippetCount ({ "4", "8", "12", "16", "20", "24", "28", "32" }),
      swellSource (sourceNames()),
      filterStrength (strengthNames())
{
    setTargetBarsMax (600);
    sectionThinning.setSelectedIndex (1, false);
    snippetCount.setSelectedIndex (2, false);
    filterStrength.setSelectedIndex (1, false);
    for (auto* control : { &pullMaterial, &snippetRoll, &fills })
        control->setOn (true, false);

    swellLength.setFont (ControlTexts::switchFont());

    connectControls();
    refreshTexts();
}

void QvxSideControls::connectControls()
{
    for (auto* child : std::initializer_list<juce::Component*> {
             &genre,          &templates,       &manageTemplates, &saveTemplate,    &targetBars,
             &variableLength, &rebuildMode,     &breakdownDepth,  &sectionThinning, &pullMaterial,
             &allEffects,     &announceChanges, &snippetRoll,     &rollSource,      &snippetCount,
             &reverseSwell,   &swellSource,     &swellLength,     &filterSweep,     &filterStrength,
             &fills })
        addAndMakeVisible (child);
    rebuildMode.setVisible (false);

    genre.onChange = passOnTo (onStyleChosen);
    templates.onChange = passOnTo (onTemplateChosen);
    manageTemplates.onClick = passOnTo (onManageTemplates);
    saveTemplate.onClick = passOnTo (onSaveVersionAsTemplate);
    targetBars.onChange = passOnTo (onTargetBarsChanged);
    rebuildMode.onChange = passOnTo (onRebuildModeChanged);
    breakdownDepth.onChange = passOnTo (onBreakdownDepthChanged);
    sectionThinning.onChange = passOnTo (onSectionThinningChanged);

    connectSwitch (variableLength, onVariableLengthChanged);
    connectSwitch (pullMaterial, onPullMaterialChanged);
    connectSwitch (announceChanges, onAnnounceChangesChanged);
    connectSwitch (fills, onFillsChanged);
    connectEffect (snippetRoll, onSnippetRollChanged);
    connectEffect (reverseSwell, onReverseSwellChanged);
    connectEffect (filterSweep, onFilterSweepChanged);
    allEffects.onClick = [this] { switchAllEffects (allEffects.getToggleState()); };

    connectDetail (rollSource, onRollSourceChanged);
    connectDetail (swellSource, onSwellSourceChanged);
    connectDetail (filterStrength, onFilterStrengthChanged);
    snippetCount.onChange = [this] (int index)
    {
        layoutAgain();
        callSafely (onRollSnippetsChanged, snippetStep * (index + 1));
    };
}

void QvxSideControls::connectSwitch (QvxSwitch& control, std::function<void (bool)>& callback)
{
    control.onClick = [this, &control, &callback]
    {
        followSwitches();
        callSafely (callback, control.getToggleState());
    };
}

/** An effect that is switched on shows its details. */
void QvxSideControls::connectEffect (QvxSwitch& control, std::function<void (bool)>& callback)
{
    control.onClick = [this, &control, &callback]
    {
        followSwitches();
        setExpandedEffect (control.getToggleState() ? &control : nullptr);
        callSafely (callback, control.getToggleState());
    };
}

void QvxSideControls::connectDetail (QvxSegmented& control, std::function<void (int)>& callback)
{
    control.onChange = [this, &callback] (int index)
    {
        layoutAgain();
        callSafely (callback, index);
    };
}

void QvxSideControls::switchAllEffects (bool on)
{
    for (auto* effect : effects)
        effect->setOn (on, false);
    followSwitches();
    callSafely (onAllTransitionFxChanged, on);
}

//==============================================================================
void QvxSideControls::setSwitch (QvxSwitch& control, bool isOn)
{
    control.setOn (isOn, false);
    followSwitches();
}

void QvxSideControls::setDetail (QvxSegmented& control, int index)
{
    control.setSelectedIndex (index, false);
    layoutAgain();
}

void QvxSideControls::setGenreItems (const juce::StringArray& items)
{
    genre.setItems (items);
    layoutAgain();
}

void QvxSideControls::setRollSnippets (int count)
{
    if (count % snippetStep == 0 && count > 0 && count <= 32)
        setDetail (snippetCount, count / snippetStep - 1);
}

void QvxSideControls::setTargetBarsMax (int maximum)
{
    constexpr int shortest = 16, longest = 600, step = 4;
    targetBars.setRange (shortest, juce::jlimit (shortest, longest, maximum), step);
}

void QvxSideControls::setBreakdownDepth (int index, bool isEnabled, const juce::String& disabledReason)
{
    breakdownDepth.setSelectedIndex (index, false);
    for (int segment = 0; segment < 3; ++segment)
        breakdownDepth.setSegmentEnabled (segment, isEnabled);

    breakdownDepthReason = isEnabled ? juce::String() : disabledReason;
    updateBreakdownTooltip();
}

void QvxSideControls::setBreakdownDepthReason (const juce::String& reason)
{
    if (breakdownDepthReason.isNotEmpty())
        breakdownDepthReason = reason;
    updateBreakdownTooltip();
}

void QvxSideControls::setSaveTemplateAllowed (bool isAllowed, const juce::String& reason)
{
    saveTemplateReason = isAllowed ? juce::String() : reason;
    saveTemplate.setEnabled (isAllowed);
    saveTemplate.setInterceptsMouseClicks (isAllowed, isAllowed); // else the panel shows the reason
}

void QvxSideControls::setSwellPreparing (bool isPreparing)
{
    swellPreparing = isPreparing;
    updateSwellTexts();
}

void QvxSideControls::setSwellNote (const juce::String& note)
{
    swellNote = note;
    updateSwellTexts();
}

//==============================================================================
int QvxSideControls::countTransitionEffects() const
{
    return static_cast<int> (
        std::count_if (effects.begin(), effects.end(), [] (auto* effect) { return effect->getToggleState(); }));
}

juce::String QvxSideControls::transitionEffectsSummary() const
{
    const auto count = countTransitionEffects();
    return count == 0 ? TRANS ("none") : count < static_cast<int> (effects.size()) ? TRANS ("some") : TRANS ("all");
}

/** Brings everything that depends on the switches in line with them. */
void QvxSideControls::followSwitches()
{
    const auto canPull = pullMaterial.getToggleState();
    announceChanges.setEnabled (canPull);
    announceChanges.setTooltip (
        canPull ? TRANS ("Puts a short stem just before a section change, so the change does not arrive unprepared")
                : TRANS (
                    "Turn on Pull material from other bars: the announcement copies a bar from elsewhere in the song"));

    const auto swells = reverseSwell.getToggleState();
    for (int segment = 0; segment < 3; ++segment)
        swellSource.setSegmentEnabled (segment, swells);
    swellLength.setEnabled (swells);
    swellLength.setAlpha (swells ? 1.0f : Palette::disabledAlpha);

    const auto count = countTransitionEffects();
    const auto all = count == static_cast<int> (effects.size());
    allEffects.setOn (all, false);
    allEffects.setMixed (count > 0 && ! all);
    repaint();
}

//==============================================================================
void QvxSideControls::refreshTexts()
{
    setTooltip (panelTooltip());

    const std::pair<juce::SettableTooltipClient*, juce::String> tooltips[] = {
        { &genre, TRANS ("Choose the naming vocabulary used for section labels") },
        { &templates, TRANS ("Choose the arrangement shape used for the rebuild") },
        { &manageTemplates, TRANS ("Create, rename, edit, or remove arrangement templates") },
        { &saveTemplate, TRANS ("Save this version's sections as a new template") },
        { &targetBars, TRANS ("Drag to set the rebuilt arrangement length in bars") },
        { &variableLength,
          TRANS (
              "Also offers cards at three quarters and half the length. Off keeps every card at the length you asked "
              "for, so the cards differ only in what they play") },
        { &sectionThinning,
          TRANS ("How many of several similar tracks play together in a quiet section. Strong lets one guitar carry a "
                 "verse where all four play the chorus") },
        { &pullMaterial,
          TRANS ("Lets a section borrow bars from elsewhere in the song instead of only repeating its own") },
        { &allEffects, TRANS ("Turn all transition effects on or off at once") },
        { &snippetRoll,
          TRANS ("Cuts a snippet from vocals, drums or harmony and fills the bars before each drop with it, growing "
                 "louder") },
        { &rollSource,
          TRANS ("Preselected from the song: vocals when present, otherwise drums, otherwise harmony. A choice without "
                 "that track skips the roll") },
        { &snippetCount,
          TRANS ("How many eighth-note snippets the roll has, growing louder towards the drop. More snippets start it "
                 "earlier; a short section shortens it") },
        { &swellSource,
          TRANS ("Choose the source for the reverse swell. This does not change the snippet roll source") },
        { &swellLength,
          TRANS (
              juce::CharPointer_UTF8 ("Fixed for now — length becomes a choice only after hearing it on real stems")) },
        { &filterSweep,
          TRANS ("Runs a moving filter over the bars before a drop and opens it again on the drop; which way it runs "
                 "depends on the material") },
        { &filterStrength,
          TRANS ("How far the filter reaches. The direction is not a choice here: it is measured from the bars "
                 "themselves") },
        { &fills,
          TRANS (
              "Moves snare rolls, drum fills and risers so their longest take ends on the last bar before each drop, "
              "instead of standing inside the drop") }
    };
    for (auto& [control, tooltip] : tooltips)
        control->setTooltip (tooltip);

    targetBars.setUnit (TRANS ("bars"));
    manageTemplates.setTitle (TRANS ("Manage templates"));
    saveTemplate.setTitle (TRANS ("Save as template"));
    for (auto* source : { &rollSource, &swellSource })
        source->setLabels (sourceNames());
    rebuildMode.setLabels (rebuildModeNames());
    breakdownDepth.setLabels (breakdownDepthNames());
    sectionThinning.setLabels (sectionThinningNames());
    filterStrength.setLabels (strengthNames());

    updateBreakdownTooltip();
    updateSwellTexts();
    followSwitches();
    layoutAgain();
}

void QvxSideControls::updateBreakdownTooltip()
{
    breakdownDepth.setTooltip (
        breakdownDepthReason.isNotEmpty()
            ? breakdownDepthReason
            : TRANS ("How far a breakdown empties out. Deep leaves only the carriers, light only takes the kick away"));
}

void QvxSideControls::updateSwellTexts()
{
    const auto preparing = TRANS (juce::CharPointer_UTF8 ("Preparing reverse swell…"));

    juce::StringArray tooltip { TRANS (
        "Adds one bar of reversed reverb before the selected source enters a drop. The original sound stays unchanged. "
        "Drops without a suitable source are skipped") };
    if (swellPreparing)
        tooltip.add (preparing);
    if (swellNote.isNotEmpty())
        tooltip.add (swellNote);
    reverseSwell.setTooltip (tooltip.joinIntoString ("\n"));

    swellLength.setText (
        swellPreparing ? preparing : TRANS (juce::CharPointer_UTF8 ("1 bar — ending at the first sound of the drop")),
        juce::dontSendNotification);
}

//==============================================================================
void QvxSideControls::setExpandedEffect (const QvxSwitch* effect)
{
    expandedEffect = effect;
    layoutAgain();
}

/** The panel's width is its owner's choice, its height follows from what it shows. */
void QvxSideControls::layoutAgain()
{
    if (getWidth() > 0)
        setSize (getWidth(), layoutForWidth (getWidth()));
    repaint();
}

void QvxSideControls::resized() { layoutForWidth (getWidth()); }

int QvxSideControls::layoutForWidth (int width)
{
    texts = {};
    auto rest = juce::Rectangle<int> (width, 10000);
    layoutChoices (rest);
    layoutEffects (rest);

    rest.removeFromTop (7);
    hintArea = rest.withHeight (measureParagraphs (hintFont(), hintText(), width));
    return hintArea.getBottom();
}

static constexpr int fieldHeight = ControlTexts::captionHeight + ControlTexts::captionGap + 34;
static constexpr int choiceHeight = ControlTexts::captionHeight + ControlTexts::captionGap + 30;
static constexpr int switchRowHeight = 37;
static constexpr int columnGap = 6;
static constexpr int headingGap = 6;
static constexpr int groupGap = 12;

static juce::Rectangle<int> takeRow (juce::Rectangle<int>& rest, int height, int gapBelow = 8)
{
    const auto row = rest.removeFromTop (height);
    rest.removeFromTop (gapBelow);
    return row;
}

/** What the versions are built from. */
void QvxSideControls::layoutChoices (juce::Rectangle<int>& rest)
{
    auto top = takeRow (rest, fieldHeight);
    for (auto* button : { &manageTemplates, &saveTemplate })
    {
        button->setBounds (top.removeFromRight (30).removeFromBottom (28));
        top.removeFromRight (columnGap);
    }
    const auto genreWidth = juce::jmin (genre.getIdealWidth(), (top.getWidth() - columnGap) / 2);
    texts.addField (TRANS ("GENRE"), genre, top.removeFromLeft (juce::jmax (88, genreWidth)));
    top.removeFromLeft (columnGap);
    texts.addField (TRANS ("TEMPLATE"), templates, top);

    auto length = takeRow (rest, fieldHeight);
    const auto variable = TRANS ("variable");
    texts.addSwitch (variable,
                     variableLength,
                     length.removeFromRight (ControlTexts::switchWidth (variable)).removeFromBottom (34));
    length.removeFromRight (columnGap);
    texts.addField (TRANS ("TARGET LENGTH"), targetBars, length);

    texts.addField (TRANS ("THIN OUT BREAKDOWNS"), breakdownDepth, takeRow (rest, choiceHeight));
    texts.addField (TRANS ("THIN OUT SECTIONS"), sectionThinning, takeRow (rest, choiceHeight));

    rest.removeFromTop (groupGap);
    texts.addHeading (TRANS ("MATERIAL"), takeRow (rest, ControlTexts::captionHeight, headingGap));
    texts.addSwitch (TRANS ("Pull material from other bars"), pullMaterial, takeRow (rest, switchRowHeight, groupGap));
}

/** The effects before drops, with the details of the one that is open. */
void QvxSideControls::layoutEffects (juce::Rectangle<int>& rest)
{
    auto heading = takeRow (rest, allEffects.getHeight(), headingGap);
    allEffects.setTopLeftPosition (heading.removeFromRight (allEffects.getWidth()).getPosition());
    heading.removeFromRight (columnGap);
    int summaryWidth = 0;
    for (auto& word : { TRANS ("all"), TRANS ("some"), TRANS ("none") })
        summaryWidth = juce::jmax (summaryWidth, textWidth (ControlTexts::captionFont(), word));
    summaryArea = heading.removeFromRight (summaryWidth);
    texts.addHeading (TRANS ("TRANSITION FX"), heading);

    using Details = std::initializer_list<std::pair<juce::String, juce::Component*>>;
    const auto addEffect = [this, &rest] (const juce::StringArray& summary, QvxSwitch& control, const Details& details)
    {
        const auto isOpen = expandedEffect == &control;
        texts.addSwitch (summary.joinIntoString (juce::String::fromUTF8 (" · ")),
                         control,
                         takeRow (rest, switchRowHeight, 0),
                         isOpen);
        for (auto& [caption, detail] : details)
        {
            detail->setVisible (isOpen);
            if (isOpen)
                texts.addField (caption, *detail, takeRow (rest, choiceHeight), 16);
        }
    };
    const auto chosen = [] (const QvxSegmented& choice) { return choice.getLabel (choice.getSelectedIndex()); };

    texts.addSwitch (TRANS ("Announce changes"), announceChanges, takeRow (rest, switchRowHeight, 0));
    addEffect ({ TRANS ("Snippet roll"), chosen (rollSource), chosen (snippetCount) },
               snippetRoll,
               { { TRANS ("CUT FROM"), &rollSource }, { TRANS ("SNIPPETS"), &snippetCount } });
    addEffect ({ TRANS ("Reverse swell"), chosen (swellSource), TRANS ("1 bar") },
               reverseSwell,
               { { TRANS ("CUT FROM"), &swellSource }, { TRANS ("LENGTH"), &swellLength } });
    addEffect ({ TRANS ("Filter sweep"), chosen (filterStrength) },
               filterSweep,
               { { TRANS ("STRENGTH"), &filterStrength } });
    texts.addSwitch (TRANS ("Fills before drops"), fills, takeRow (rest, switchRowHeight, 0));
}

void QvxSideControls::paint (juce::Graphics& g)
{
    texts.draw (g);

    g.setColour (Palette::quietText);
    g.setFont (ControlTexts::captionFont());
    g.drawText (transitionEffectsSummary(), summaryArea, juce::Justification::centredRight, false);
    drawParagraphs (g, hintFont(), hintText(), hintArea);
}

//==============================================================================
juce::String QvxSideControls::tooltipAt (juce::Point<int> position)
{
    if (saveTemplateReason.isNotEmpty() && saveTemplate.getBounds().contains (position))
        return saveTemplateReason;
    if (summaryArea.contains (position))
        return allEffects.getTooltip();

    const auto tooltip = texts.tooltipAt (position);
    return tooltip.isNotEmpty() ? tooltip : panelTooltip();
}

void QvxSideControls::mouseEnter (const juce::MouseEvent& event) { mouseMove (event); }
void QvxSideControls::mouseMove (const juce::MouseEvent& event) { setTooltip (tooltipAt (event.getPosition())); }
void QvxSideControls::mouseExit (const juce::MouseEvent&) { setTooltip (panelTooltip()); }

void QvxSideControls::mouseUp (const juce::MouseEvent& event)
{
    if (const auto* effect = texts.findOpenable (event.getPosition()))
        setExpandedEffect (effect == expandedEffect ? nullptr : effect);
}
