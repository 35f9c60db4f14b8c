#pragma once

#include <boost/describe/enum.hpp>
#include <string_view>

namespace brisklane {

// The booster kinds. Names and numbers are stored and exchanged: never reorder.
BOOST_DEFINE_ENUM_CLASS(BoostType, ExtraMoves, Explosive, Stripes, ExtraTime, Shovel, Rainbow, Hand, Random_color,
                        Propeller, TNTs, Firecracker_Stripe, Firecracker_Explosive, Firecracker_Rainbow,
                        Firecracker_TNT, Stripes_Explosive, Stripes_Rainbow, Stripes_TNT, Explosive_Rainbow,
                        Explosive_TNT, None, ClearRowLR, ClearRowRL, ClearColTB, ClearColBT, Drill, MeteorShower)

// Also knows the older names ("Package", "Bomb", ...). An unknown name is a FormatException.
BoostType GetBoostTypeFromStr(std::string_view name);

// The tools that are aimed at the board during a level. All others are chosen before it, or do nothing there.
constexpr bool IsInGameBoostType(BoostType kind) {
    switch (kind) {
        case BoostType::Shovel:
        case BoostType::Hand:
        case BoostType::ClearRowLR:
        case BoostType::ClearRowRL:
        case BoostType::ClearColTB:
        case BoostType::ClearColBT:
        case BoostType::MeteorShower:
            return true;
        default:
            return false;
    }
}

}  // namespace brisklane
