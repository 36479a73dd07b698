#pragma once

#include <JuceHeader.h>

/** The colours of the dark interface, named by what they are for. Whatever is drawn takes its colours from here. */
namespace Palette
{
// Surfaces, from the deepest to the highest.
inline const juce::Colour well { 0xff121417 }; ///< fields, lanes, boxes that hold something
inline const juce::Colour background { 0xff17191c }; ///< the window behind everything
inline const juce::Colour surface { 0xff1a1d21 }; ///< header, panels, head columns, quiet buttons
inline const juce::Colour raised { 0xff212429 }; ///< pop-up menus, overlay panels, blocks on a lane
inline const juce::Colour hover { 0xff2a2f35 }; ///< a surface under the mouse
inline const juce::Colour buttonHover { 0xff23272c }; ///< a button under the mouse; it turns to `hover` when pressed
inline const juce::Colour accentSurface { 0xff182427 }; ///< a surface that stands out without being selected
inline const juce::Colour warningSurface { 0xff242210 }; ///< a surface that a finding names

// Lines.
inline const juce::Colour line { 0xff333840 }; ///< every outline and divider
inline const juce::Colour faintLine { 0xff23262c }; ///< between the rows of a list
inline const juce::Colour strongLine { 0xff454b56 }; ///< outlines under the mouse, rings, frames of overlay panels

// Texts, from the loudest to the quietest.
inline const juce::Colour text { 0xffe6e8ea };
inline const juce::Colour softText { 0xffa8adb5 };
inline const juce::Colour secondaryText { 0xff8b9099 };
inline const juce::Colour quietText { 0xff6a7078 };

// The accent: selections, "on" states, the playhead.
inline const juce::Colour accent { 0xffff8c00 };
inline const juce::Colour accentHover { 0xffffa12e };
inline const juce::Colour accentOutline { 0xffa85c00 };
inline const juce::Colour textOnAccent { 0xff1c1206 };

// Meanings.
inline const juce::Colour good { 0xff4caf50 };
inline const juce::Colour warning { 0xffecd23c };
inline const juce::Colour bad { 0xffe04040 };
inline const juce::Colour added { 0xff4ecb8d }; ///< plays in the shown version only
inline const juce::Colour removed { 0xffe05a4a }; ///< plays in the original only
inline const juce::Colour original { 0xff5f9fc4 }; ///< the card of the untouched piece
inline const juce::Colour transition { 0xffd9b26a }; ///< effects that lead into a drop

// Washes over what lies below.
inline const juce::Colour scrim = juce::Colour (0xff090a0c).withAlpha (0.66f); ///< dims the screens behind an overlay
inline const juce::Colour hoverWash = juce::Colour (0xffffffff).withAlpha (0.035f);
inline const juce::Colour dropShadow = juce::Colour (0xff000000).withAlpha (0.62f);

// Buttons that delete something.
inline const juce::Colour danger { 0xffa83a3a };
inline const juce::Colour dangerHover { 0xffc04a4a };
inline const juce::Colour dangerOutline { 0xff7f2a2a };
inline const juce::Colour textOnDanger { 0xfff6ecec };

/** What is left of a colour's alpha on a disabled control. */
inline constexpr float disabledAlpha = 0.38f;

/** The colour of a finding's tone: 0 bad, 1 warn, 2 good, anything else grey. */
juce::Colour toneColour (int tone);
} // namespace Palette
