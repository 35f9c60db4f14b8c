#include "board/PowerupKinds.h"

#include "board/EnumTable.h"
#include "board/goals/Points.h"
#include "engine/core/Random.h"
#include "game/sound/SoundClips.h"

namespace brisklane {

constexpr std::array<PowerupKind, 6> powerupKinds = {{
    {.type = ItemsTypes::HORIZONTAL_STRIPPED,
     .sign = 'H',
     .blast = eBlastType::HDestroyer,
     .goal = TargetType::PWR_HORIZONTAL_STRIPPED,
     .score = scoreForStripped,
     .bonusScore = scoreForStripped,
     .bonusWeight = 35,
     .reachIsGood = 6,
     .look = "h_rocket",
     .appears = &BoardClips::appearStipedColorRainbow},
    {.type = ItemsTypes::VERTICAL_STRIPPED,
     .sign = 'V',
     .blast = eBlastType::VDestroyer,
     .goal = TargetType::PWR_VERTICAL_STRIPPED,
     .score = scoreForStripped,
     .bonusScore = scoreForStripped,
     .bonusWeight = 35,
     .reachIsGood = 7,
     .look = "v_rocket",
     .appears = &BoardClips::appearStipedColorRainbow},
    {.type = ItemsTypes::EXPLOSIVE,
     .sign = 'B',
     .oldName = "PACKAGE",
     .blast = eBlastType::Explosive,
     .goal = TargetType::PWR_EXPLOSIVE,
     .score = scoreForExplosive,
     .bonusScore = scoreForExplosive,
     .bonusWeight = 30,
     .reachIsGood = 15,
     .look = "bomb",
     .aura = "effects/on_bomb",
     .explosion = "bomb",
     .appears = &BoardClips::appearExplosive},
    {.type = ItemsTypes::PROPELLER,
     .sign = 'P',
     .oldName = "FIRECRACKER",
     .blast = eBlastType::Propeller,
     .goal = TargetType::PWR_PROPELLER,
     .score = scoreForPropeller,
     .bonusScore = scoreForPropeller,
     .look = "propeller",
     .formation = "propeller_formation",
     .aura = "effects/on_propeller",
     .appears = &BoardClips::appearStipedColorRainbow},
    // Worth what it destroys.
    {.type = ItemsTypes::TNT,
     .sign = 'T',
     .blast = eBlastType::TNT,
     .goal = TargetType::PWR_TNT,
     .look = "tnt",
     .explosion = "tnt",
     .appears = &BoardClips::appearStipedColorRainbow},
    {.type = ItemsTypes::RAINBOW,
     .sign = 'R',
     .oldName = "BOMB",
     .blast = eBlastType::Rainbow,
     .goal = TargetType::PWR_RAINBOW,
     .bonusScore = scoreForRainbow,
     .look = "rainbow",
     .aura = "effects/on_rainbow",
     .appears = &BoardClips::appearStipedColorRainbow},
}};

const PowerupKind* FindPowerup(ItemsTypes type) {
    // Asked for every piece of the board, again and again.
    static constexpr auto byNumber = [] {
        std::array<const PowerupKind*, countOf<ItemsTypes>> found{};
        for (const PowerupKind& kind : powerupKinds) found[static_cast<std::size_t>(kind.type)] = &kind;
        return found;
    }();
    const auto number = static_cast<std::size_t>(type);
    return number < byNumber.size() ? byNumber[number] : nullptr;
}

ItemsTypes AnyRocket(engine::Random& random) {
    return random.Range(0, 2) == 0 ? ItemsTypes::VERTICAL_STRIPPED : ItemsTypes::HORIZONTAL_STRIPPED;
}

}  // namespace brisklane
