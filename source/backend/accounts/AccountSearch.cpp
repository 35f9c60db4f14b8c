/*
 * Finds the account with which the game starts, and makes sure that the session has an identity
 * token for it if possible. The search goes from the stored account to one that was refused
 * earlier, and registers a new guest only if the backend has clearly turned down the first and
 * doesn't know the second. A missing reply never leads to a new guest. Since the game can restart
 * during any wait, the functions keep the service they began with and stop if the session has
 * another one afterwards.
 */
#include "backend/accounts/AccountSearch.h"

#include "backend/accounts/AccountChange.h"
#include "backend/accounts/ProgressOwner.h"
#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/accounts/RememberedLinks.h"
#include "backend/identity/AuthErrors.h"
#include "backend/identity/DefaultAuthService.h"
#include "backend/profile/CloudProfileDataManager.h"
#include "backend/session/Outbox.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "game/profile/CurrentPlayer.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/utilities/Utility.h"

namespace brisklane {
namespace {

void LogUnknown() { LogWarning("LoadUserIdentity Exception {}", Describe(std::current_exception())); }

// Accepts exactly what NameGuest creates: "Guest482017" fits, but "Guest48201" is too short and
// "Guest48x017" has a letter.
bool IsGuestName(const std::string& name) {
    constexpr std::size_t digits = 6;
    return name.starts_with("Guest") && name.size() == 5 + digits &&
           name.find_first_not_of("0123456789", 5) == name.npos;
}

// --- guests

Task<std::string> Register(std::stop_token stop) {
    // Failures are returned as text instead of thrown; an empty text means that the guest is
    // registered.
    try {
        AWAIT(Session().AuthService().Register(std::move(stop)));
        co_return "";
    } catch (const OfflineException& error) {
        LogWarning("GuestAuthentication OfflineException {}", error.what());
        co_return error.what();
    } catch (const NetworkException& error) {
        LogWarning("GuestAuthentication NetworkException {}", error.what());
        co_return error.what();
    } catch (const std::exception& error) {
        co_return error.what();  // already logged by `DefaultAuthService`
    }
}

// Call this only after a successful registration, because it reads the user from the service.
Task<> SetUpGuest(std::stop_token stop) {
    Session().newGuest = Session().AuthService().User().ID;
    // Must be read before the token is taken, because TakeIdentityToken gives a nameless player a
    // guest name. Afterwards, an old name and a new one would look the same.
    const bool hadName = !Player().PlayerName.Get().empty();
    AWAIT(AccountSearch::TakeIdentityToken(std::move(stop)));
    QuvoAuthenticationManager& accounts = AccountLinks();
    if (hadName) accounts.UpdatePlayerName(Player().PlayerName, Utility::GetCountryCode());  // it has no name yet
    accounts.CreateSocialProfile();
}

// The player has deleted the account on another device. Keeps this device's progress, but removes everything that
// identifies the player.
void ForgetDeletedAccount() {
    {
        // The braces end this transaction before the player is deleted below.
        const SaveTransaction once;
        Player().PlayerName = std::string();
        RememberedLinks::Forget();
        Outbox::Instance().Forget(OutboxKind::SocialLink);
    }
    CurrentPlayer::Instance().Delete();
}

Task<> ReplaceByGuest(bool wasDeleted, std::stop_token stop) {
    // Holding the pointer keeps the old service alive, so a new one can't get the same address and
    // the comparison below reliably shows a restart.
    const std::shared_ptr<DefaultAuthService> service = Session().authService;
    const std::string failure = AWAIT(Register(stop));
    if (service != Session().authService) co_return;
    if (!failure.empty()) co_return Session().SignOut();  // the tokens of the former account are invalid
    // Forget the old account only now: registering a guest proves that the replies come from the backend.
    if (wasDeleted) ForgetDeletedAccount();
    AWAIT(SetUpGuest(stop));
}

// --- the search

enum class SearchResult { Account, Unconfirmed, Deleted, NotFound };

// Sorts the outcomes by what they prove. A refused token or a missing identity gives NotFound, an
// invalid user gives Deleted, and both allow a replacement. Being offline or an unexpected error
// proves nothing and ends as Unconfirmed.
Task<SearchResult> LoadStoredAccount(std::stop_token stop) {
    try {
        AWAIT(Session().AuthService().LoadAndRefresh(std::move(stop)));
        co_return SearchResult::Account;
    } catch (const OfflineException&) {
        LogWarning("LoadUserIdentity OfflineException");
    } catch (const IdentityNotAvailableException&) {
        LogFailure("LoadUserIdentity");
        co_return SearchResult::NotFound;
    } catch (const IdentityAlreadyLoadedException&) {
        // An account is in place already, which is as good as having loaded it.
        LogFailure("LoadUserIdentity");
        co_return SearchResult::Account;
    } catch (const InvalidRefreshTokenException&) {
        LogUnknown();
        co_return SearchResult::NotFound;
    } catch (const InvalidUserException&) {
        LogUnknown();
        co_return SearchResult::Deleted;
    } catch (const std::exception&) {
        LogUnknown();
    }
    co_return SearchResult::Unconfirmed;
}

// If an account seemed to be deleted, the game has also forgotten the player's name. Restores it.
void RestoreName(const AuthUser& account) {
    // Replaces nothing but a generated name: "Guest482017" gives way to the name in the account,
    // while a name that the player has chosen since then stays.
    LogInfo("The backend knows an earlier account again: {}", account.ID);
    if (account.Name && !account.Name->empty() && IsGuestName(Player().PlayerName))
        AccountLinks().RenamePlayer(*account.Name);
}

// Returns to an account that was refused earlier, if the backend knows it again.
Task<SearchResult> ReplaceByEarlierAccount(std::stop_token stop) {
    const std::shared_ptr<DefaultAuthService> service = Session().authService;
    try {
        const std::optional<AuthStoredIdentity> known = AWAIT(service->FindRefused(std::move(stop)));
        // After a restart, the result doesn't matter, because FindAccount checks for the restart
        // before it looks at it.
        if (!known || service != Session().authService) co_return SearchResult::NotFound;
        service->Enter(*known);
        RememberedLinks::Replace(known->User);
        RestoreName(known->User);
        co_return SearchResult::Account;
    } catch (const std::exception&) {
        // Covers failures while entering the account too, not just a missing reply. The caller
        // then signs out instead of creating a guest.
        LogFailure("ReplaceByEarlierAccount");
    }
    co_return SearchResult::Unconfirmed;
}

}  // namespace

// Ends with a token for the found account, with a new guest, or signed out. Problems with the
// backend are logged on the way and not reported to the caller.
Task<> AccountSearch::FindAccount(std::stop_token stop) {
    LogInfo("LoadUserIdentity");
    const std::shared_ptr<DefaultAuthService> service = Session().authService;
    const SearchResult found = AWAIT(LoadStoredAccount(stop));
    // If the game has restarted in the meantime, it searches for the account itself. Don't replace that account by a
    // guest.
    if (service != Session().authService) co_return;
    if (found == SearchResult::NotFound || found == SearchResult::Deleted) {
        const SearchResult earlier = AWAIT(ReplaceByEarlierAccount(stop));
        if (service != Session().authService) co_return;
        // The earlier account may still exist, so don't register a guest in its place. The next
        // search can try again.
        if (earlier == SearchResult::Unconfirmed) co_return Session().SignOut();
        if (earlier == SearchResult::NotFound) co_return AWAIT(ReplaceByGuest(found == SearchResult::Deleted, stop));
    }
    // Nothing is loaded yet, so use the stored account as it is. The player can then go on without
    // a connection. If the service already holds an account, loading it again is unnecessary.
    if (found == SearchResult::Unconfirmed && service->State() == AuthState::None)
        CatchAndLog("loading the account without the backend", [&] {
            service->Load();
            Session().userID = service->User().ID;
        });
    AWAIT(AccountSearch::TakeIdentityToken(stop));
}

// Does during the game what FindAccount does at the start, but through ChangeAccount, because by
// now there is progress that must be saved or compared. It does nothing unless the profile is
// loaded and belongs to a guest.
Task<> AccountSearch::ReturnToEarlierAccount() {
    const std::shared_ptr<DefaultAuthService> service = Session().authService;
    // After "Disconnect", the player can still return to this account. Don't replace its progress by an earlier one.
    if (!Session().isProfileLoaded || OwnerOf(service->User()) != ProgressOwner::Guest) co_return;
    try {
        const std::optional<AuthStoredIdentity> known = AWAIT(service->FindRefused());
        if (!known || service != Session().authService) co_return;
        // Lasts until the end of the try block, so it covers the whole change but not the download
        // below.
        const SignInScope underWay;
        // The player can't decline, because both accounts are their own. With any result but
        // Changed, the present account and its progress are still in place, so there is nothing to
        // load again.
        const AccountChange change = AWAIT(ChangeAccount(*known, false));
        if (change != AccountChange::Changed) co_return;
        RestoreName(known->User);
    } catch (const std::exception&) {
        LogFailure("ReturnToEarlierAccount");
    }
    // False if the account has changed, even if something failed after that.
    if (!Session().isProfileLoaded) AWAIT(CloudProfileDataManager::Instance()->DownloadProfileData());
}

// Returns an empty text on success, otherwise the reason. After a failure, the session and the
// name remain untouched by the guest's setup.
Task<std::string> AccountSearch::SignInAsGuest(std::stop_token stop) {
    const std::string failure = AWAIT(Register(stop));
    if (failure.empty()) AWAIT(SetUpGuest(std::move(stop)));
    co_return failure;
}

// Adds three numbers of two digits, such as 48, 20 and 17 for "Guest482017". They start at 10, so
// each part has two digits and IsGuestName recognises the result. An existing name is kept.
void AccountSearch::NameGuest() {
    if (!Player().PlayerName.Get().empty()) return;
    std::string name = "Guest";
    for (int part = 0; part < 3; ++part) name += std::to_string(Random::Rules().Range(10, 99));
    AccountLinks().RenamePlayer(name);
}

// Doesn't throw if no token can be had: it logs the reason and leaves the session with an empty
// token. So callers such as SetUpGuest carry on either way.
Task<> AccountSearch::TakeIdentityToken(std::stop_token stop) {
    QuvoBackendService& backend = Session();
    try {
        const AuthIdentityToken token = AWAIT(Session().AuthService().ProvideIdentityToken(std::move(stop)));
        const AuthUser& user = Session().AuthService().User();
        ReplaceRefusedOwner(user);
        backend.SignIn(token, user.ID);
        LogInfo("IdentityToken:{}, User Id:{}, IsAnonymous:{}", token.ToString(), user.ID, ToText(user.IsAnonymous()));
        // Caught separately, because a failure to name the guest must not reach the handlers below
        // and cost the session its new token.
        CatchAndLog("naming the guest", NameGuest);
        co_return;
    } catch (const NetworkException&) {
        LogWarning("IdentityToken NetworkException");
    } catch (const IdentityNotAvailableException&) {
        LogWarning("IdentityToken IdentityNotAvailableException");
    } catch (const std::exception& error) {
        LogWarning("IdentityToken Exception {}", error.what());
    }
    // Reached only after a failure. It removes a token from before, which might belong to another
    // account.
    backend.authIdentityToken = {};
}

}  // namespace brisklane
