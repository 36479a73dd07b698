#include "Arrange/QvxSideControls.h"

// What the controls say about themselves while the mouse rests on them.

static juce::String panelTooltip()
{
    return TRANS ("Choices used only for this rebuild, not settings for the program");
}

//==============================================================================
void QvxSideControls::refreshTooltips()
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

    updateBreakdownTooltip();
}

void QvxSideControls::updateBreakdownTooltip()
{
    breakdownDepth.setTooltip (
        breakdownDepthReason.isNotEmpty()
            ? breakdownDepthReason
            : TRANS ("How far a breakdown empties out. Deep leaves only the carriers, light only takes the kick away"));
}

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
