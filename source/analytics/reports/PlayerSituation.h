#pragma once

#include <string>
#include <vector>

namespace brisklane {

// Where the player stands, as the reports of levels and of purchases tell it.
struct PlayerSituation {
    static PlayerSituation Now();

    int Level = 0;  // the next one; stages of the league count from 100000 on
    std::string Location;
    int Lives = 0;
    bool HasInfiniteLives = false;
    int ThunderTier = 0;
    std::vector<std::string> ActiveEvents;
    std::string ActiveEventsText() const;  // as a JSON list
    int RoundNo = 0;                       // levels begun since the last one won
};

}  // namespace brisklane
