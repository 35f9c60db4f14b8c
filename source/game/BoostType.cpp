/*
 * Holds the fixed table of booster properties and converts stored names to booster types. Lookups
 * search the table by type, and names are compared with the old spellings before the current ones.
 */
#include "game/BoostType.h"

#include <algorithm>
#include <boost/describe/enum_from_string.hpp>

#include "engine/core/Exception.h"
#include "game/profile/UserData.h"

namespace brisklane {

// Reports list boosters in this order.
constexpr BoostKind kinds[] = {
    {BoostType::Stripes_Explosive, false, UserData::DEF_PREGAME_BOOSTERS},
    {BoostType::Stripes, false, UserData::DEF_PREGAME_BOOSTERS},
    {BoostType::Rainbow, false, UserData::DEF_PREGAME_BOOSTERS},
    {BoostType::Shovel, true, UserData::DEF_INGAME_BOOSTERS},
    {BoostType::Hand, true, UserData::DEF_INGAME_BOOSTERS},
    {BoostType::ClearColTB, true, UserData::DEF_INGAME_BOOSTERS},
    {BoostType::ClearRowLR, true, UserData::DEF_INGAME_BOOSTERS},
    {BoostType::MeteorShower, true, UserData::DEF_INGAME_BOOSTERS},
    {BoostType::ClearRowRL, true},
    {BoostType::ClearColBT, true},
};

std::span<const BoostKind> BoostKinds() { return kinds; }

BoostKind BoostKindOf(BoostType type) {
    const auto found = std::ranges::find(kinds, type, &BoostKind::Type);
    // For a type without an entry, such as Drill, the result has this type but isn't a tool and
    // starts at 0.
    return found == std::end(kinds) ? BoostKind{type} : *found;
}

BoostType GetBoostTypeFromStr(std::string_view name) {
    // Maps names that are no longer in the enum, so data that contains them stays readable:
    // "Stripes_Bomb" gives Stripes_Rainbow. Removing an entry would make such data throw.
    static constexpr std::pair<std::string_view, BoostType> olderNames[] = {
        {"Package", BoostType::Explosive},
        {"Firecracker_Package", BoostType::Firecracker_Explosive},
        {"Stripes_Package", BoostType::Stripes_Explosive},
        {"Bomb", BoostType::Rainbow},
        {"Firecracker_Bomb", BoostType::Firecracker_Rainbow},
        {"Stripes_Bomb", BoostType::Stripes_Rainbow},
        {"Package_Bomb", BoostType::Explosive_Rainbow},
        {"Package_TNT", BoostType::Explosive_TNT},
    };
    for (const auto& [older, type] : olderNames)
        if (older == name) return type;

    BoostType type;
    // The copy adds the terminating null character that enum_from_string needs and a string_view
    // may lack. The name must match exactly, including upper and lower case.
    if (boost::describe::enum_from_string(std::string(name).c_str(), type)) return type;
    throw engine::FormatException(fmt::format("unknown booster \"{}\"", name));
}

}  // namespace brisklane
