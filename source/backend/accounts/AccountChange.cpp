#include "backend/accounts/AccountChange.h"

#include "backend/accounts/PreviousAccount.h"
#include "backend/accounts/ProgressOwner.h"
#include "backend/accounts/RememberedLinks.h"
#include "backend/identity/DefaultAuthService.h"
#include "backend/profile/ChoosePlayerProgressionPopup.h"
#include "backend/profile/CloudProfileDataManager.h"
#include "backend/profile/ProfileMerge.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/core/Log.h"
#include "engine/data/Preferences.h"
#include "engine/device/Device.h"
#include "game/profile/CustomDataManager.h"

namespace brisklane {
namespace {

using SavedGame = CloudProfileDataManager::SavedGame;

// Returns true if the server has had no saved game of this account for less than five minutes. Don't believe it yet,
// because the server may lack data for a short time. Stored on disk, because players close the game in between.
bool MayAppearLater(const std::string& account, const SavedGame& saved) {
    constexpr const char* accountKey = "MissingGame";
    constexpr const char* sinceKey = "MissingGameSince";  // in minutes
    constexpr int longestOutage = 5;
    if (saved.profile) {
        Preferences::Delete(accountKey);
        return false;
    }
    const auto time = std::chrono::floor<std::chrono::minutes>(Clock::UtcNow().time_since_epoch());
    const int now = static_cast<int>(time.count()), since = Preferences::GetInt(sinceKey);
    if (Preferences::GetText(accountKey) == account && since <= now) return now - since < longestOutage;
    Preferences::SetText(accountKey, account);
    Preferences::SetInt(sinceKey, now);
    Preferences::Save();
    return true;
}

// Stores the former account first, and the progress last. If the game is killed in between, the next start returns to
// the former account, because it still owns the progress.
void Enter(const AuthStoredIdentity& next, ProgressOwner owner, ProfileMerge merge, const SavedGame& saved) {
    DefaultAuthService& service = Session().AuthService();
    const AuthStoredIdentity former = service.Identity();
    PreviousAccount::Instance().Remember(former);
    try {
        service.Enter(next);
    } catch (const std::exception&) {  // the disk may be full
        CatchAndLog("returning to the account", [&] { service.Enter(former); });
        throw;
    }
    Session().SignIn(next.IdentityToken, next.User.ID);  // first, because it ends the uploads for the former account
    Session().newGuest.clear();
    CloudProfileDataManager::Instance()->ChangeProgress(merge, saved.profile, owner, next.User);
    PreviousAccount::Instance().Settle();
}

}  // namespace

Task<AccountChange> ChangeAccount(AuthStoredIdentity next, bool canDecline, std::stop_token stop) {
    const std::shared_ptr<DefaultAuthService> service = Session().authService;
    const WeakRef profiles = CloudProfileDataManager::Instance();
    const CustomDataManager& store = *CustomDataManager::Instance();
    std::optional<ProgressionType> chosen;
    std::string seen;  // the tag of the saved game about which the player was asked
    while (true) {
        // Repeat this after the player has chosen. Something may have arrived, or another device may have linked the
        // account in the meantime.
        const bool isSaved = AWAIT(SaveForNextPlayer());
        if (!isSaved) co_return AccountChange::Failed;
        next = AWAIT(service->RenewOther(next));  // the player may have taken hours to choose
        const SavedGame saved = AWAIT(profiles->Download(next.IdentityToken.Token));
        if (stop.stop_requested() || service != Session().authService) co_return AccountChange::Declined;
        if (!saved.isKnown) co_return AccountChange::Failed;
        if (MayAppearLater(next.User.ID, saved)) co_return AccountChange::GameMissing;

        const ProgressOwner owner = OwnerOf(service->User());
        ProfileMerge merge = ProfileMerge::KeepLocal;
        if (saved.profile)
            merge = CompareProfiles(*saved.profile, store.DataContainer(), Device::UniqueId(), next.User.ID, owner);
        // If no link was ever shown here, the player may not know that a sign-in leads to this game.
        if (merge == ProfileMerge::TakeServer && owner == ProgressOwner::Left &&
            !RememberedLinks::WasEverLinked(service->User().ID))
            merge = ProfileMerge::AskPlayer;
        if (merge == ProfileMerge::AskPlayer && chosen == ProgressionType::Server) merge = ProfileMerge::TakeServer;
        if (merge == ProfileMerge::AskPlayer && chosen && seen == saved.tag) merge = ProfileMerge::KeepLocal;
        if (merge != ProfileMerge::AskPlayer) {
            Enter(next, owner, merge, saved);
            co_return AccountChange::Changed;
        }
        chosen = AWAIT(ChoosePlayerProgressionPopup::Ask(*saved.profile, store.DataContainer(), owner, canDecline));
        if (chosen == ProgressionType::Undecided) co_return AccountChange::Declined;
        // Fetch the saved game once more, because another device may have played on in the meantime.
        seen = saved.tag;
    }
}

Task<bool> SaveForNextPlayer() {
    const std::shared_ptr<DefaultAuthService> service = Session().authService;
    const Reply settled = AWAIT(PreviousAccount::Instance().Settle());
    if (settled == Reply::None) co_return false;
    const bool isKnown = AWAIT(Session().RefreshIdentityToken());  // other devices may have changed the links
    if (!isKnown) co_return false;
    const bool isNewGuest =
        OwnerOf(service->User()) == ProgressOwner::Guest && IsNewGame(CustomDataManager::Instance()->DataContainer());
    const WeakRef profiles = CloudProfileDataManager::Instance();
    if (isNewGuest || !profiles) co_return true;
    const bool isSaved = AWAIT(profiles->SaveOnline());
    if (!isSaved) LogWarning("Can't save the current player's progress online");
    const bool hasRestarted = service != Session().authService;
    co_return isSaved && !hasRestarted;
}

}  // namespace brisklane
