#include "social/teams/FoundingFee.h"

#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {

bool FoundingFee::Take(int coins) {
    if (taken >= coins) return true;  // already paid for an earlier attempt whose outcome is unknown
    const SaveTransaction fee;
    if (!Player().AddCoins(-coins)) return false;
    taken.Add(coins);
    return true;
}

bool FoundingFee::Settle(bool founded) {
    if (!IsTaken()) return false;
    const SaveTransaction end;
    if (!founded) Player().AddCoins(taken);
    taken = 0;
    return true;
}

}  // namespace brisklane
