#include "JuceGaps/MaximisedWindow.h"

#if JUCE_LINUX
    #include <X11/Xlib.h>
    #undef KeyPress
    #include <juce_gui_basics/native/juce_XWindowSystem_linux.h>

void maximise (juce::ResizableWindow& window)
{
    auto& native = *window.getPeer();
    juce::XWindowSystem::getInstance()->setMaximised (reinterpret_cast<::Window> (native.getNativeHandle()), true);
    native.setBounds (native.getBounds(), true);
}
#else
void maximise (juce::ResizableWindow& window) { window.setFullScreen (true); }
#endif
