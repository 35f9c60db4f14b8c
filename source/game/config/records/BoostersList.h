/*
 * Holds the booster entries of the configuration and looks them up by type.
 */
#pragma once

#include <boost/describe/class.hpp>
#include <string>
#include <vector>

#include "game/BoostType.h"

namespace brisklane {

// Players can only own boosters that have an entry.
struct BoosterData {
    int BoosterId = 0;
    // The type is qualified because the member has the same name and hides it inside the struct.
    brisklane::BoostType BoostType = brisklane::BoostType::ExtraMoves;
    std::string SpritePathPreGame;
    std::string SpritePathInGame;
    std::string Title;  // text id, like Description and Tooltip
    std::string Description;
    std::string Tooltip;
    int InstancesOnPurchase = 0;
    int Cost = 0;
    int UnlockLevel = 0;
};
BOOST_DESCRIBE_STRUCT(BoosterData, (),
                      (BoosterId, BoostType, SpritePathPreGame, SpritePathInGame, Title, Description, Tooltip,
                       InstancesOnPurchase, Cost, UnlockLevel))

struct BoostersList {
    std::vector<BoosterData> BoosterList;

    // Returns the first entry of this type, or null if there is none, so callers must test the
    // result. The pointer leads into BoosterList and is valid only as long as that list is neither
    // changed nor destroyed.
    const BoosterData* Find(BoostType kind) const {
        for (const BoosterData& booster : BoosterList)
            if (booster.BoostType == kind) return &booster;
        return nullptr;
    }
};
BOOST_DESCRIBE_STRUCT(BoostersList, (), (BoosterList))

}  // namespace brisklane
