#pragma once

#include <functional>
#include <stdexcept>
#include <type_traits>
#include <vector>

namespace tarnik
{

/** Who does a long computation. Its caller may have parts of it done side by side, and may give it up.

    By default one part is done after another, to the end.
*/
class Workers
{
public:
    /** Calls the work once for every number from 0 up to a count, in any order, and returns when all is done. What the work
        throws ends the rest of it and is thrown by the call.
    */
    using DoAll = std::function<void (int count, const std::function<void (int)>& work)>;

    Workers() = default;

    /** @param question whether nobody wants the result any more. Several threads may ask at once. */
    explicit Workers (std::function<bool()> question, DoAll sideBySide = {})
        : shouldStop (std::move (question)),
          doAll (std::move (sideBySide))
    {
    }

    /** Called every few milliseconds. Throws once the computation is given up. */
    void checkStop() const
    {
        if (shouldStop && shouldStop())
            throw std::runtime_error ("cancelled");
    }

    /** Does a part of the work for every number from 0 up to a count. */
    void doForAll (int count, const std::function<void (int)>& work) const
    {
        if (doAll)
            return doAll (count, work);

        for (auto i = 0; i < count; ++i)
            work (i);
    }

    /** What the work makes of each value of a list. */
    template <typename Value, typename Work>
    auto transform (const std::vector<Value>& values, const Work& work) const
    {
        std::vector<std::invoke_result_t<Work, const Value&>> results (values.size());
        const auto workOnValue = [&] (int number)
        {
            const auto i = static_cast<std::size_t> (number);
            checkStop();
            results[i] = work (values[i]);
        };

        doForAll (static_cast<int> (values.size()), workOnValue);
        return results;
    }

private:
    std::function<bool()> shouldStop;
    DoAll doAll;
};

} // namespace tarnik
