#include "Support/MessageLoop.h"

#include <JuceHeader.h>

void runMessageLoop (int milliseconds) { juce::MessageManager::getInstance()->runDispatchLoopUntil (milliseconds); }

bool waitUntil (const std::function<bool()>& hasHappened)
{
    constexpr int step = 10, longest = 60000;
    for (int waited = 0; waited < longest && ! hasHappened(); waited += step)
        runMessageLoop (step);
    return hasHappened();
}

void handleMessages()
{
    bool isLast = false;
    juce::MessageManager::callAsync ([&] { isLast = true; });
    waitUntil ([&] { return isLast; });
}
