#include "Planner/TemplateChoice.h"

#include "Numbers/NumberText.h"
#include "Planner/GenreTemplates.h"

#include <algorithm>
#include <cmath>

namespace tarnik
{

TemplateGuess nearestTemplateByTempo (double tempo, Vocabulary vocabulary)
{
    constexpr auto farthestDistance = 15.0;
    const auto distanceTo = [tempo] (const TemplateRecord& record) { return std::abs (tempo - record.tempo); };

    // Of templates equally near, the one that rests on more tracks comes first.
    auto templates = builtInTemplates (vocabulary);
    std::ranges::stable_sort (templates, std::ranges::greater(), &TemplateRecord::trackCount);
    std::ranges::stable_sort (templates, std::ranges::less(), distanceTo);

    const auto& best = templates[0];
    const auto& second = templates[1];
    const auto distance = distanceTo (best);
    const auto distanceText = "Tempo " + numberToString (tempo) + " is " + numberToString (distance);

    if (! (distance <= farthestDistance))
        return { false, "", "", distance, distanceText + " beats from the nearest template. None fits." };

    auto explanation = distanceText + (distance == 1 ? " beat from " : " beats from ") + best.name + ".";

    if (distanceTo (second) == distance)
        explanation += " " + second.name + " is equally far away, " + best.name + " is based on "
                       + std::to_string (best.trackCount) + " tracks instead of " + std::to_string (second.trackCount)
                       + ".";

    return { true, best.key, best.name, distance, explanation };
}

} // namespace tarnik
