#include "LogicTemplate.h"

#include <gtest/gtest.h>

using namespace tarnik;

TEST (LogicBlocks, ReadAndWrittenAProjectIsTheSame)
{
    const auto image = writeProjectData (LogicTemplate::make (1));
    const auto project = parseProjectData (image);
    EXPECT_EQ (project.error, "");
    EXPECT_EQ (project.blocks.size(), 86u);
    EXPECT_EQ (read32 (image, 16), image.size() - 24);
    EXPECT_EQ (writeProjectData (project), image);

    const auto empty = parseProjectData (image.substr (0, 24));
    EXPECT_EQ (empty.error, "");
    EXPECT_EQ (read32 (writeProjectData (empty), 16), 0u);
}

TEST (LogicBlocks, DamagedProjectsTellWhatIsMissing)
{
    auto endless = writeProjectData (LogicTemplate::make (1)).substr (0, 24 + 36);
    write64 (endless, 24 + 28, std::uint64_t { 1 } << 63);

    const std::pair<std::string, std::string> cases[] {
        { endless.substr (0, 23), "ProjectData is too short" },
        { endless.substr (0, 24 + 35), "ProjectData block header is incomplete" },
        { endless, "ProjectData block payload is incomplete" },
    };

    for (const auto& [image, error] : cases)
    {
        const auto project = parseProjectData (image);
        EXPECT_EQ (project.error, error);
        EXPECT_EQ (writeProjectData (project), "");
    }
}

TEST (LogicBlocks, LengthsFollowAChangedPayload)
{
    auto project = LogicTemplate::make (1);
    project.blocks[0].payload += "more";
    EXPECT_EQ (parseProjectData (writeProjectData (project)).blocks[0].payload, project.blocks[0].payload);

    project.blocks[0].tag = "abc";
    EXPECT_EQ (writeProjectData (project), "");
}
