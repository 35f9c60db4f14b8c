/*
 * Finds how a blast travels and turns distances into delays. Pairs of bombs and of pinwheels have
 * their own data here; other types take the `wave` of the power-up that fires them. A type without
 * data gives null, and delays of 0.
 */
#include "board/blasts/BlastData.h"

#include <algorithm>

#include "board/PowerupKinds.h"

namespace brisklane {

constexpr BlastData twoBombs{.springK = 400,
                             .dampingK = 10,
                             .speed = 10,
                             .intensity = 9,
                             .intensityDecay = 1.2f,
                             .dislodgePeriod = 0.7f,
                             .blastDislodgeWait = 0.06f,
                             .radiusRange = 4};
constexpr BlastData twoRainbows{
    .springK = 400, .dampingK = 12, .speed = 9, .intensity = 6, .intensityDecay = 0.5f, .blastDislodgeWait = 0.1f};

const BlastData* GetBlastDataFromType(eBlastType type) {
    if (type == eBlastType::Explosive_Explosive) return &twoBombs;
    if (type == eBlastType::Rainbow_Rainbow) return &twoRainbows;
    const auto powerup = std::ranges::find(powerupKinds, type, &PowerupKind::blast);
    return powerup == powerupKinds.end() ? nullptr : &powerup->wave;
}

float TravelTime(eBlastType type, float distance) {
    const BlastData* blast = GetBlastDataFromType(type);
    // A bomb's blast at speed 12 needs 0.5 seconds for 6 units. Testing the speed first avoids a
    // division by 0 for the pinwheel.
    return blast && blast->speed > 0 ? distance / blast->speed : 0;
}

float BreakTime(eBlastType type, float distance) {
    const BlastData* blast = GetBlastDataFromType(type);
    // For the same bomb, pieces 6 units away break after 0.5 + 0.04 = 0.54 seconds.
    return blast ? TravelTime(type, distance) + (blast->blastDislodgeWait + blast->surroundingDelay) : 0;
}

}  // namespace brisklane
