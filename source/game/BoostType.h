#pragma once

#include <boost/describe/enum.hpp>
#include <span>
#include <string_view>

namespace brisklane {

// The booster kinds. Names and numbers are stored and exchanged: never reorder.
BOOST_DEFINE_ENUM_CLASS(BoostType, ExtraMoves, Explosive, Stripes, ExtraTime, Shovel, Rainbow, Hand, Random_color,
                        Propeller, TNTs, Firecracker_Stripe, Firecracker_Explosive, Firecracker_Rainbow,
                        Firecracker_TNT, Stripes_Explosive, Stripes_Rainbow, Stripes_TNT, Explosive_Rainbow,
                        Explosive_TNT, None, ClearRowLR, ClearRowRL, ClearColTB, ClearColBT, Drill, MeteorShower)

// Also knows the older names ("Package", "Bomb", ...). An unknown name is a FormatException.
BoostType GetBoostTypeFromStr(std::string_view name);

// What the game itself knows of a booster. Its pictures, texts, price and level stand in the boosters' document, and
// what a tool does to the board in board/boosters/BoosterEffects.cpp.
struct BoostKind {
    BoostType Type;
    // A tool that is aimed at the board during a level. All others are chosen before it, or do nothing there.
    bool IsInGame = false;
    // What every player has from the start. The app platform's reports list only such boosters.
    int StartCount = 0;
};
std::span<const BoostKind> BoostKinds();
// A kind without a row is no tool, and nobody starts with any of it.
BoostKind BoostKindOf(BoostType type);
inline bool IsInGameBoostType(BoostType type) { return BoostKindOf(type).IsInGame; }

}  // namespace brisklane
