#pragma once

#include <functional>

/** Lets timers and messages run until something has come about. Returns false if it hasn't within a minute: so a busy
    machine makes no test fail, and a free one none slow. */
bool waitUntil (const std::function<bool()>& hasHappened);

/** Lets all messages run that wait now. */
void handleMessages();

/** Lets timers and messages run for a while, to see that something does not happen. */
void runMessageLoop (int milliseconds);
