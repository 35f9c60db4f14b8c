/*
 * Shows a rank either on a medal or as a plain number, switching the two objects so that one is
 * visible.
 */
#include "social/RankBadge.h"

#include <fmt/core.h>

#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(RankBadge);

constexpr int medals = 3;
constexpr int maxShownRank = 10000;

void RankBadge::Show(int place, bool hasEarned) {
    const bool hasMedal = hasEarned && place >= 1 && place <= medals;
    medal->Object().SetActive(hasMedal);
    number->Object().SetActive(!hasMedal);
    if (hasMedal) medal->sprite = Sprite(fmt::format("social/medal_{}", place));
    medalNumber->text = std::to_string(place);
    // Rank 12000 reads `10000+`, and so does a place below 1.
    number->text = place >= 1 && place <= maxShownRank ? std::to_string(place) : fmt::format("{}+", maxShownRank);
}

}  // namespace brisklane
