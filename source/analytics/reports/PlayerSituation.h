#pragma once

#include <string>
#include <vector>

namespace brisklane {

struct PlayerSituation {
    static PlayerSituation Now();

    int Level = 0;  // the next level; stages of the league start at 100001
    std::string Location;
    int Lives = 0;
    bool HasInfiniteLives = false;
    int ThunderTier = 0;
    std::vector<std::string> ActiveEvents;
    std::string ActiveEventsText() const;  // a JSON list
    int RoundNo = 0;                       // levels started since the last win
};

}  // namespace brisklane
