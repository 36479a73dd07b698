#pragma once

#include <JuceHeader.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

/** Another program at work on the same files, which can be killed at any moment. Whoever starts one has no library open. */
class SecondProgram
{
public:
    explicit SecondProgram (const std::function<bool()>& work)
        : process (fork())
    {
        if (process == 0)
            _exit (work() ? 0 : 1);
    }

    ~SecondProgram() { kill(); }

    /** Waits for its end and tells whether the work succeeded. */
    bool succeeds()
    {
        int status = 0;
        waitpid (std::exchange (process, 0), &status, 0);
        return WIFEXITED (status) && WEXITSTATUS (status) == 0;
    }

    void kill()
    {
        if (process <= 0)
            return;

        ::kill (process, SIGKILL);
        waitpid (std::exchange (process, 0), nullptr, 0);
    }

private:
    pid_t process;

    JUCE_DECLARE_NON_COPYABLE (SecondProgram)
};
