#include "board/blasts/BlastData.h"

#include <algorithm>

namespace brisklane {

namespace {

struct BlastKind {
    eBlastType type;
    BlastData data;
};
constexpr BlastKind blastKinds[] = {
    {eBlastType::Propeller,
     {.springK = 500, .dampingK = 14, .speed = 10, .intensity = 3, .intensityDecay = 0.8f, .blastDislodgeWait = 0.02f}},
    {eBlastType::Explosive,
     {.springK = 500, .dampingK = 12, .speed = 12, .intensity = 6, .intensityDecay = 1.2f, .blastDislodgeWait = 0.04f}},
    // As fast as the rockets that are seen.
    {eBlastType::VDestroyer,
     {.springK = 500, .dampingK = 14, .speed = 14, .intensity = 3, .intensityDecay = 0.3f, .blastDislodgeWait = 0.02f}},
    {eBlastType::HDestroyer,
     {.springK = 500, .dampingK = 14, .speed = 14, .intensity = 3, .intensityDecay = 0.3f, .blastDislodgeWait = 0.02f}},
    {eBlastType::TNT,
     {.springK = 400, .dampingK = 10, .speed = 12, .intensity = 8, .intensityDecay = 1.2f, .blastDislodgeWait = 0.04f}},
    {eBlastType::Explosive_Explosive,
     {.springK = 400,
      .dampingK = 10,
      .speed = 10,
      .intensity = 9,
      .intensityDecay = 1.2f,
      .dislodgePeriod = 0.7f,
      .blastDislodgeWait = 0.06f,
      .radiusRange = 4}},
    {eBlastType::Rainbow, {.speed = 0, .intensity = 0, .blastDislodgeWait = 0.04f}},
    // A wave over the whole board.
    {eBlastType::Rainbow_Rainbow,
     {.springK = 400, .dampingK = 12, .speed = 9, .intensity = 6, .intensityDecay = 0.5f, .blastDislodgeWait = 0.1f}},
};

}  // namespace

const BlastData* GetBlastDataFromType(eBlastType type) {
    const auto found = std::ranges::find(blastKinds, type, &BlastKind::type);
    return found == std::end(blastKinds) ? nullptr : &found->data;
}

float TravelTime(eBlastType type, float distance) {
    const BlastData* blast = GetBlastDataFromType(type);
    return blast && blast->speed > 0 ? distance / blast->speed : 0;
}

float BreakTime(eBlastType type, float distance) {
    const BlastData* blast = GetBlastDataFromType(type);
    return blast ? TravelTime(type, distance) + (blast->blastDislodgeWait + blast->surroundingDelay) : 0;
}

}  // namespace brisklane
