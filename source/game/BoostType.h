#pragma once

#include <boost/describe/enum.hpp>
#include <span>
#include <string_view>

namespace brisklane {

// Profiles and servers store these names and numbers, so never rename or reorder them.
BOOST_DEFINE_ENUM_CLASS(BoostType, ExtraMoves, Explosive, Stripes, ExtraTime, Shovel, Rainbow, Hand, Random_color,
                        Propeller, TNTs, Firecracker_Stripe, Firecracker_Explosive, Firecracker_Rainbow,
                        Firecracker_TNT, Stripes_Explosive, Stripes_Rainbow, Stripes_TNT, Explosive_Rainbow,
                        Explosive_TNT, None, ClearRowLR, ClearRowRL, ClearColTB, ClearColBT, Drill, MeteorShower)

// Also accepts old names, such as "Package" and "Bomb". Throws FormatException if the name is unknown.
BoostType GetBoostTypeFromStr(std::string_view name);

// The properties of a booster that are fixed in code. Its images, texts, price and unlock level are in BOOSTERS_CONFIG.
// The effects of tools on the board are in board/boosters/BoosterEffects.cpp.
struct BoostKind {
    BoostType Type;
    // True for tools, which players use on the board during a level. They choose other boosters before the level.
    bool IsInGame = false;
    // How many a new player owns. Reports to the app platform only list boosters that start above 0.
    int StartCount = 0;
};
std::span<const BoostKind> BoostKinds();
// Returns a default `BoostKind` for types that are not in `BoostKinds`.
BoostKind BoostKindOf(BoostType type);
inline bool IsInGameBoostType(BoostType type) { return BoostKindOf(type).IsInGame; }

}  // namespace brisklane
