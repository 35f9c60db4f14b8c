/*
 * Turns names from level texts into piece and goal types, and answers questions about these types.
 * Most answers come from the rows of `powerupKinds`, so a power-up's old name, rank and goal are
 * looked up there, and only types without a row are handled by hand.
 */
#include "board/BoardTypes.h"

#include <algorithm>

#include "board/PowerupKinds.h"
#include "engine/scene/ReadText.h"

namespace brisklane {

namespace {

// An empty name is refused, because it would match a row whose old name is empty.
const PowerupKind* FindByOldName(std::string_view name) {
    const auto kind = std::ranges::find(powerupKinds, name, &PowerupKind::oldName);
    return name.empty() || kind == powerupKinds.end() ? nullptr : &*kind;
}

}  // namespace

ItemsTypes GetTypeFromStr(std::string_view name) {
    if (const PowerupKind* powerup = FindByOldName(name)) return powerup->type;
    ItemsTypes type;
    // Reached only if no old name matched. This call fills `type`, which has no value before it.
    engine::ReadText(name, type);
    return type;
}

TargetType GetTargetTypeFromStr(std::string_view name) {
    constexpr std::string_view prefix = "PWR_";
    // "PWR_BOMB" is looked up as "BOMB". If no row has that old name, the whole name, prefix
    // included, is read as a goal below.
    if (name.starts_with(prefix))
        if (const PowerupKind* powerup = FindByOldName(name.substr(prefix.size()))) return powerup->goal;
    TargetType type;
    engine::ReadText(name, type);
    return type;
}

bool IsTypePowerup(ItemsTypes type) { return FindPowerup(type) || type == ItemsTypes::DIRECT_COLLECT; }

bool IsIngredientOrSpecial(ItemsTypes type) { return type == ItemsTypes::INGREDIENT || type == ItemsTypes::SPECIAL; }

bool IsTypeStrippedPowerup(ItemsTypes type) {
    return type == ItemsTypes::VERTICAL_STRIPPED || type == ItemsTypes::HORIZONTAL_STRIPPED;
}

int GetItemTypeRank(ItemsTypes type) {
    if (const PowerupKind* powerup = FindPowerup(type)) return powerup->rank;
    // Ranks for the pieces after the power-ups follow from the table's size, so they move up when
    // a row is added.
    constexpr int behindPowerups = static_cast<int>(powerupKinds.size()) + 1;
    return type == ItemsTypes::NONE         ? 0
           : type == ItemsTypes::INGREDIENT ? behindPowerups
           : type == ItemsTypes::SPECIAL    ? behindPowerups + 1
                                            : -1;
}

TargetType GetPowerupTarget(ItemsTypes type) {
    const PowerupKind* kind = FindPowerup(type);
    return kind ? kind->goal : TargetType::SCORE;
}

bool IsPowerupTarget(TargetType type) { return std::ranges::count(powerupKinds, type, &PowerupKind::goal) > 0; }

}  // namespace brisklane
