#pragma once

/** To be called before the program quits after it has kept the message loop busy for so long that hundreds of messages wait. JUCE
    wakes up for 128 of them, and for no new one once it has to quit: it would sleep in front of the last ones for ever. */
void wakeUntilEnd();
