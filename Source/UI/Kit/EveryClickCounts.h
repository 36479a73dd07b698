#pragma once

/** A part that moves on or goes when it is clicked. Who clicks it quickly means it with every click, whatever comes to lie
    under the mouse. It acts when the mouse is pressed. */
struct EveryClickCounts
{
    virtual ~EveryClickCounts() = default;
};
