/*
 * Holds the properties of the six power-ups in one constant table, and finds a row by item type.
 * `FindPowerup` doesn't search the rows: it reads an index that is built from them at compile
 * time, so a new row needs no other change here than the array's size, which the header repeats.
 * The functions in BlastData.cpp search the same table by `blast`, and take the first row that
 * fits.
 */
#include "board/PowerupKinds.h"

#include <algorithm>

#include "board/goals/Points.h"
#include "engine/core/EnumTable.h"
#include "engine/core/Random.h"
#include "game/sound/SoundClips.h"

namespace brisklane {

using namespace engine;

// As fast as the rockets on screen.
static constexpr BlastData rocketWave{
    .springK = 500, .dampingK = 14, .speed = 14, .intensity = 3, .intensityDecay = 0.3f, .blastDislodgeWait = 0.02f};

// The `extern` declaration in the header gives this constant external linkage, so that other
// source files can read it. A field that a row leaves out keeps its default: the propeller, TNT
// and pinwheel have a `bonusWeight` of 0, while the others have 35, 35 and 30, which add up to
// 100. Initialisers must stand in the order of the fields in the header.
constexpr std::array<PowerupKind, 6> powerupKinds = {{
    {.type = ItemsTypes::HORIZONTAL_STRIPPED,
     .symbol = 'H',
     .rank = 4,
     .blast = eBlastType::HDestroyer,
     .wave = rocketWave,
     .goal = TargetType::PWR_HORIZONTAL_STRIPPED,
     .score = scoreForStripped,
     .bonusScore = scoreForStripped,
     .bonusWeight = 35,
     .sufficientReach = 6,
     .look = "h_rocket",
     .appearSound = &BoardClips::appearStipedColorRainbow},
    {.type = ItemsTypes::VERTICAL_STRIPPED,
     .symbol = 'V',
     .rank = 3,
     .blast = eBlastType::VDestroyer,
     .wave = rocketWave,
     .goal = TargetType::PWR_VERTICAL_STRIPPED,
     .score = scoreForStripped,
     .bonusScore = scoreForStripped,
     .bonusWeight = 35,
     .sufficientReach = 7,
     .look = "v_rocket",
     .appearSound = &BoardClips::appearStipedColorRainbow},
    {.type = ItemsTypes::EXPLOSIVE,
     .symbol = 'B',
     .oldName = "PACKAGE",
     .rank = 2,
     .blast = eBlastType::Explosive,
     .wave = {.springK = 500,
              .dampingK = 12,
              .speed = 12,
              .intensity = 6,
              .intensityDecay = 1.2f,
              .blastDislodgeWait = 0.04f},
     .goal = TargetType::PWR_EXPLOSIVE,
     .score = scoreForExplosive,
     .bonusScore = scoreForExplosive,
     .bonusWeight = 30,
     .sufficientReach = 15,
     .look = "bomb",
     .aura = "effects/on_bomb",
     .explosion = "bomb",
     .appearSound = &BoardClips::appearExplosive},
    {.type = ItemsTypes::PROPELLER,
     .symbol = 'P',
     .oldName = "FIRECRACKER",
     .rank = 1,
     .blast = eBlastType::Propeller,
     .wave = {.springK = 500,
              .dampingK = 14,
              .speed = 10,
              .intensity = 3,
              .intensityDecay = 0.8f,
              .blastDislodgeWait = 0.02f},
     .goal = TargetType::PWR_PROPELLER,
     .score = scoreForPropeller,
     .bonusScore = scoreForPropeller,
     .look = "propeller",
     .formation = "propeller_formation",
     .aura = "effects/on_propeller",
     .appearSound = &BoardClips::appearStipedColorRainbow},
    // Scores no points itself, only for the pieces and layers that it destroys.
    {.type = ItemsTypes::TNT,
     .symbol = 'T',
     .rank = 5,
     .blast = eBlastType::TNT,
     .wave = {.springK = 400,
              .dampingK = 10,
              .speed = 12,
              .intensity = 8,
              .intensityDecay = 1.2f,
              .blastDislodgeWait = 0.04f},
     .goal = TargetType::PWR_TNT,
     .advantage = 2,
     .look = "tnt",
     .explosion = "tnt",
     .appearSound = &BoardClips::appearStipedColorRainbow},
    {.type = ItemsTypes::RAINBOW,
     .symbol = 'R',
     .oldName = "BOMB",
     .rank = 6,
     .blast = eBlastType::Rainbow,
     .wave = {.speed = 0, .intensity = 0, .blastDislodgeWait = 0.04f},
     .goal = TargetType::PWR_RAINBOW,
     .bonusScore = scoreForRainbow,
     .advantage = 3,
     .look = "rainbow",
     .aura = "effects/on_rainbow",
     .appearSound = &BoardClips::appearStipedColorRainbow},
}};
// A row that forgets its `rank` would get 0, the rank of plain pieces. An array size larger than
// the number of rows fails here too, because the extra rows are default ones.
static_assert(std::ranges::count(powerupKinds, 0, &PowerupKind::rank) == 0,
              "A power-up without a rank would never be created.");

const PowerupKind* FindPowerup(ItemsTypes type) {
    // Use a table, because this runs very often for every piece on the board.
    static constexpr auto byNumber = [] {
        // Types without a row keep the null pointer from `{}`. The index is filled at compile
        // time, so a type number beyond its end would stop the build.
        std::array<const PowerupKind*, countOf<ItemsTypes>> found{};
        for (const PowerupKind& kind : powerupKinds) found[static_cast<std::size_t>(kind.type)] = &kind;
        return found;
    }();
    // A negative number would become a huge one here, so the single comparison below covers both
    // ends.
    const auto number = static_cast<std::size_t>(type);
    return number < byNumber.size() ? byNumber[number] : nullptr;
}

ItemsTypes RandomRocket(engine::Random& random) {
    return random.Range(0, 2) == 0 ? ItemsTypes::VERTICAL_STRIPPED : ItemsTypes::HORIZONTAL_STRIPPED;
}

}  // namespace brisklane
