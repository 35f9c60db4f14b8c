#include "social/teams/FoundingFee.h"

#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {

bool FoundingFee::Charge(int coins) {
    if (charged >= coins) return true;  // already paid for an earlier attempt whose outcome is unknown
    const SaveTransaction fee;
    if (!Player().AddCoins(charged - coins)) return false;
    charged = coins;
    return true;
}

bool FoundingFee::Settle(bool founded) {
    if (!IsCharged()) return false;
    const SaveTransaction end;
    if (!founded) Player().AddCoins(charged);
    charged = 0;
    return true;
}

}  // namespace brisklane
