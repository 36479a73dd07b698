#pragma once

/** What puts the track rows in order. */
namespace QvxTrackSort
{
enum Mode
{
    byName,
    byRole,
    custom ///< as the user dragged them
};
}
