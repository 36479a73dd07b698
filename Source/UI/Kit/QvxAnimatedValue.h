#pragma once

/** A value between 0 and 1 that glides to its target, fast at first and softly at the end. Its owner calls `advance` from
    a timer of its own (about every 16 ms) for as long as `running` is set. */
struct QvxAnimatedValue
{
    int durationMs = 120; ///< length of one glide
    float current = 0.0f; ///< the value to show now
    float target = 0.0f; ///< where the value is going, 0 to 1
    float startValue = 0.0f; ///< the value at the start of the glide
    double startTime = 0.0; ///< high-resolution milliseconds at the start of the glide
    bool running = false; ///< a glide is under way

    /** Heads for a new target (held within 0 to 1); without animation the value is there at once. */
    void animateTo (float newTarget, bool animate);

    /** Takes the value that belongs to this moment. */
    void advance();
};
