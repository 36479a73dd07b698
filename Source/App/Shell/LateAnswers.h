#pragma once

#include <JuceHeader.h>
#include <memory>

/** Lets a subject ask for answers that come later: from a dialog, a timer or a thread. What comes after the subject is gone
    does nothing. The subject declares this as its last member, so that nothing arrives while the others are deleted. */
class LateAnswers
{
public:
    /** Wraps a function that somebody on the message thread will call, perhaps too late. */
    template <typename Function>
    auto whileAlive (Function function) const
    {
        return [alive = std::weak_ptr<const int> (token), function = std::move (function)] (auto&&... values) mutable
        {
            if (! alive.expired())
                function (std::forward<decltype (values)> (values)...);
        };
    }

    /** Wraps a function that any thread may call: it runs on the message thread. */
    template <typename Function>
    auto onMessageThread (Function function) const
    {
        return [alive = std::weak_ptr<const int> (token), function = std::move (function)] (auto... values)
        {
            juce::MessageManager::callAsync (
                [alive, function, ... values = std::move (values)]() mutable
                {
                    if (! alive.expired())
                        function (std::move (values)...);
                });
        };
    }

    /** Runs a function on the message thread after a while. */
    template <typename Function>
    void callAfter (int milliseconds, Function function) const
    {
        juce::Timer::callAfterDelay (milliseconds, whileAlive (std::move (function)));
    }

private:
    const std::shared_ptr<const int> token = std::make_shared<const int>();
};
