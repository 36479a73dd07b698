#pragma once

#include <functional>
#include <type_traits>

/** Calls a callback member if it is set. Its owner may answer by destroying the very component that calls: therefore a copy
    of the callback runs, with copies of the arguments. The caller touches none of its own members afterwards. */
template <typename... Parameters>
void callSafely (const std::function<void (Parameters...)>& callback,
                 std::type_identity_t<std::decay_t<Parameters>>... arguments)
{
    if (const auto copy = callback)
        copy (arguments...);
}

/** Connects the callback of a part to one of its owner's, which can be assigned later. */
template <typename... Parameters>
std::function<void (Parameters...)> passOnTo (const std::function<void (Parameters...)>& callback)
{
    return [&callback] (Parameters... arguments) { callSafely (callback, arguments...); };
}
