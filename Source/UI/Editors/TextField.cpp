#include "Editors/TextField.h"

#include "Kit/Lettering.h"

void prepareTextField (juce::TextEditor& field, float fontHeight)
{
    field.setFont (plainFont (fontHeight));
    field.setJustification (juce::Justification::centredLeft);
    field.setIndents (9, 0);
    field.setEscapeAndReturnKeysConsumed (false);
}
