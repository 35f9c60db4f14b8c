#include "game/BoostType.h"

#include <boost/describe/enum_from_string.hpp>

#include "engine/core/Exception.h"

namespace brisklane {

BoostType GetBoostTypeFromStr(std::string_view name) {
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
    if (boost::describe::enum_from_string(std::string(name).c_str(), type)) return type;
    throw engine::FormatException(fmt::format("\"{}\" is no booster", name));
}

}  // namespace brisklane
