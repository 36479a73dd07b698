#include "Kit/Palette.h"

juce::Colour Palette::toneColour (int tone)
{
    switch (tone)
    {
        case 0: return bad;
        case 1: return warning;
        case 2: return good;
        default: return secondaryText;
    }
}
