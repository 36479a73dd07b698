#include "Analysis/TempoHint.h"

#include <gtest/gtest.h>

using namespace tarnik;

TEST (TempoHint, ReadsATempoFromNames)
{
    struct Case
    {
        const char *folder, *track;
        double bpm; ///< 0 when there is none
        const char* kind;
    };

    for (const auto& [folder, track, bpm, kind] : { Case { "House 124 BPM", "Kick 99bpm", 124, "bpm" },
                                                    { "House", "128,5\u00a0Bpm Kick", 128.5, "bpm" },
                                                    { "1120bpm", "Kick 99.25bpm", 99.25, "bpm" },
                                                    { "12 songs at 90bpm", "", 90, "bpm" },
                                                    { "120 bpms", "Kick 128", 0, "" },
                                                    { "House_128 ", "", 128, "zahl" },
                                                    { "House v128", "", 0, "" },
                                                    { "House 250", "", 0, "" },
                                                    { "", "", 0, "" } })
    {
        SCOPED_TRACE (folder);
        const auto hint = tempoFromNames (folder, { track });

        EXPECT_EQ (hint.found, bpm > 0);
        EXPECT_EQ (hint.bpm, bpm);
        EXPECT_EQ (hint.kind, kind);
    }

    EXPECT_EQ (tempoFromNames ("1120bpm", { "Bass", "Kick 99 bpm" }).source, "Kick 99 bpm");
}
