#include "board/BoardTypes.h"

#include "engine/scene/ReadText.h"

namespace brisklane {

ItemsTypes GetTypeFromStr(std::string_view name) {
    if (name == "PACKAGE") return ItemsTypes::EXPLOSIVE;
    if (name == "BOMB") return ItemsTypes::RAINBOW;
    if (name == "FIRECRACKER") return ItemsTypes::PROPELLER;
    ItemsTypes type;
    engine::ReadText(name, type);
    return type;
}

TargetType GetTargetTypeFromStr(std::string_view name) {
    if (name == "PWR_PACKAGE") return TargetType::PWR_EXPLOSIVE;
    if (name == "PWR_BOMB") return TargetType::PWR_RAINBOW;
    TargetType type;
    engine::ReadText(name, type);
    return type;
}

bool IsTypePowerup(ItemsTypes type) {
    switch (type) {
        case ItemsTypes::VERTICAL_STRIPPED:
        case ItemsTypes::HORIZONTAL_STRIPPED:
        case ItemsTypes::EXPLOSIVE:
        case ItemsTypes::RAINBOW:
        case ItemsTypes::PROPELLER:
        case ItemsTypes::TNT:
        case ItemsTypes::DIRECT_COLLECT:
            return true;
        default:
            return false;
    }
}

bool IsIngredientOrSpecial(ItemsTypes type) { return type == ItemsTypes::INGREDIENT || type == ItemsTypes::SPECIAL; }

bool IsTypeStrippedPowerup(ItemsTypes type) {
    return type == ItemsTypes::VERTICAL_STRIPPED || type == ItemsTypes::HORIZONTAL_STRIPPED;
}

int GetItemTypeRank(ItemsTypes type) {
    static constexpr std::array ranked = {ItemsTypes::NONE,
                                          ItemsTypes::PROPELLER,
                                          ItemsTypes::EXPLOSIVE,
                                          ItemsTypes::VERTICAL_STRIPPED,
                                          ItemsTypes::HORIZONTAL_STRIPPED,
                                          ItemsTypes::TNT,
                                          ItemsTypes::RAINBOW,
                                          ItemsTypes::INGREDIENT,
                                          ItemsTypes::SPECIAL};
    const auto place = std::ranges::find(ranked, type);
    return place == ranked.end() ? -1 : static_cast<int>(place - ranked.begin());
}

TargetType GetPowerupTarget(ItemsTypes type) {
    switch (type) {
        case ItemsTypes::VERTICAL_STRIPPED:
            return TargetType::PWR_VERTICAL_STRIPPED;
        case ItemsTypes::HORIZONTAL_STRIPPED:
            return TargetType::PWR_HORIZONTAL_STRIPPED;
        case ItemsTypes::EXPLOSIVE:
            return TargetType::PWR_EXPLOSIVE;
        case ItemsTypes::RAINBOW:
            return TargetType::PWR_RAINBOW;
        case ItemsTypes::PROPELLER:
            return TargetType::PWR_PROPELLER;
        case ItemsTypes::TNT:
            return TargetType::PWR_TNT;
        default:
            return TargetType::SCORE;
    }
}

bool IsPowerupTarget(TargetType type) { return type >= TargetType::PWR_PROPELLER && type <= TargetType::PWR_RAINBOW; }

}  // namespace brisklane
