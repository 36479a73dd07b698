#include "Intake/OwnMix.h"

#include "Audio/Intake/Mp3File.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

TEST (OwnMix, IsKnownAsAnMp3FileWhoseBeginningDoesNotTellItsLength)
{
    auto frames = makeMp3Frames (200);
    frames[2] = 0x10; // the first one has a quarter of the others' data, as in quiet beginnings
    frames.erase (frames.begin() + 104, frames.begin() + 417);

    const TemporaryFolder folder;
    for (const auto& [seconds, isMix] : { std::pair (200 * 1152 / 44100.0, true), { 4.0, false } })
    {
        const auto comment = ownMixComment (seconds).toStdString();
        auto bytes = frames;
        bytes.insert (bytes.begin(), comment.begin(), comment.end());
        EXPECT_EQ (isOwnMix (writeBytes (folder.file ("mix.mp3"), bytes)), isMix) << seconds;
    }
}
