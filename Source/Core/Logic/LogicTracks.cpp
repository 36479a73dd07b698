#include "Logic/LogicTracks.h"

#include "Logic/LogicAddedTrack.h"
#include "Logic/LogicChannelObjects.h"

#include <algorithm>

namespace tarnik
{

int countAudioTracks (const LogicProjectData& project)
{
    const auto blocks = toBlockBytes (project);
    const auto used = listAudioChannelObjects (blocks).size();
    return static_cast<int> (used)
           + static_cast<int> (std::count_if (blocks.begin(), blocks.end(), isFreeChannelStrip));
}

static auto countTrackRows (const std::vector<LogicBlockBytes>& blocks)
{
    return std::count_if (blocks.begin(), blocks.end(), isArrangementRow);
}

bool growAudioTracks (LogicProjectData& project,
                      const LogicProjectData& twoTracks,
                      int count,
                      const std::vector<std::string>& names,
                      std::string& error)
{
    error.clear();
    auto blocks = toBlockBytes (project);
    auto existing = static_cast<int> (listAudioChannelObjects (blocks).size());

    if (count < existing || count <= 0)
    {
        error = "target audio count is below the existing count";
        return false;
    }

    const auto needsSecondTemplate = count > 1 && existing == 1;

    if (needsSecondTemplate)
    {
        auto secondBlocks = toBlockBytes (twoTracks);

        if (countTrackRows (secondBlocks) != countTrackRows (blocks) + 1)
        {
            error = "audio tracks need the unchanged template";
            return false;
        }

        blocks = std::move (secondBlocks);
        existing = 2;
    }

    std::uint64_t idCounter = 0;

    for (; existing < count; ++existing)
        if (! addAudioTrack (blocks, idCounter, error))
            return false;

    setAudioTrackNames (blocks, names);

    if (needsSecondTemplate)
        project = twoTracks;

    fromBlockBytes (blocks, project);
    return true;
}

} // namespace tarnik
