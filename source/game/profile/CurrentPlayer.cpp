/*
 * Raises events when the account changes or is deleted, and answers who the player is for SDKs.
 */
#include "game/profile/CurrentPlayer.h"

#include "engine/device/Device.h"
#include "game/interfaces/Audience.h"
#include "game/interfaces/Consent.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {

void CurrentPlayer::SignedIn(const std::string& newAccount) {
    const std::string former = std::exchange(account, newAccount);
    // Signing in after being signed out raises nothing, but signing out does.
    if (!former.empty() && former != newAccount) Left();
}

void CurrentPlayer::Delete() {
    // Cleared first, so the next `SignedIn` doesn't raise `Left` again.
    account.clear();
    Left();
    Deleted();
}

std::string CurrentPlayer::Id() {
    const std::string id = BackendFacade::Get().UserId();
    return id.empty() ? engine::Device::UniqueId() : id;
}

bool CurrentPlayer::MayBeTracked() { return Player().GDPRConsent() && !Consent::Get().IsCoppaUser(); }

}  // namespace brisklane
