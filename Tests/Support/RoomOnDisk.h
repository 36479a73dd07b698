#pragma once

#include <csignal>
#include <sys/resource.h>

/** Lets no file of this program grow beyond a size, like a disk that is nearly full. */
class RoomOnDisk
{
public:
    explicit RoomOnDisk (rlim_t bytes)
        : oldHandler (std::signal (SIGXFSZ, SIG_IGN))
    {
        getrlimit (RLIMIT_FSIZE, &oldLimit);
        const rlimit limit { bytes, oldLimit.rlim_max };
        setrlimit (RLIMIT_FSIZE, &limit);
    }

    ~RoomOnDisk()
    {
        setrlimit (RLIMIT_FSIZE, &oldLimit);
        std::signal (SIGXFSZ, oldHandler);
    }

private:
    void (*oldHandler) (int);
    rlimit oldLimit {};
};
