/*
 * Notices when another account takes over or the current one is deleted, and decides which id
 * stands for the player and whether tracking is allowed.
 */
#include "game/profile/WhoPlays.h"

#include "engine/device/Device.h"
#include "game/neighbours/Audience.h"
#include "game/neighbours/Consent.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {

void WhoPlays::SignedIn(const std::string& newAccount) {
    const std::string former = std::exchange(account, newAccount);
    // The first sign-in and a repeated one with the same account don't count as leaving.
    if (!former.empty() && former != newAccount) Left();
}

void WhoPlays::Delete() {
    account.clear();
    Left();
    Deleted();
}

std::string WhoPlays::Id() {
    const std::string id = BackendFacade::Get().UserId();
    // Until the backend has a user id, the device's id is used.
    return id.empty() ? engine::Device::UniqueId() : id;
}

bool WhoPlays::MayBeTracked() { return Player().GDPRConsent() && !Consent::Get().IsCoppaUser(); }

}  // namespace brisklane
