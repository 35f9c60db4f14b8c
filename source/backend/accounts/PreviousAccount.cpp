#include "backend/accounts/PreviousAccount.h"

#include "backend/accounts/RememberedLinks.h"
#include "backend/clients/QuvoTeamManager.h"
#include "backend/identity/DefaultAuthService.h"
#include "backend/session/BackendCall.h"
#include "backend/session/QuvoBackendService.h"
#include "backend/wire/AccountRecords.h"
#include "foundation/logging/LogChannels.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {
namespace {

QuvoBackendService& Backend() { return QuvoBackendService::Instance(); }

AuthServiceOptions Options() {
    return {.Workspace = "previous",
            .Backend =
                AuthServiceOptions::HttpBackend{.Endpoint = Backend().serverURL, .Requester = Backend().httpRequester}};
}
AuthStorage Storage() { return AuthStorage(Log(LogChannels::Console("auth", LogLevel::All)), Options()); }

}  // namespace

void PreviousAccount::Initialize() {
    Backend().Retry.Add([this] {
        // After another sign-in, wait until it is decided again which progress the player keeps.
        if (needsRetry && Backend().isProfileLoaded) Settle();
    });
}

void PreviousAccount::Remember(const AuthStoredIdentity& previous) {
    remembered.End();
    needsRetry = false;
    Storage().StoreIdentity(previous);
}

void PreviousAccount::Forget() {
    remembered.End();
    needsRetry = false;
    Storage().Clear();
}

bool PreviousAccount::Exists() const { return Storage().FetchIdentity().IsValid(); }
bool PreviousAccount::IsUndecided() const { return Player().QuvoUserID.Get() != Backend().userID && Exists(); }

void PreviousAccount::Decide(bool progressKept) {
    // After "Disconnect", somebody else may have signed in. The previous player can return, and keeps the place in the
    // team.
    const AuthUser previous = Storage().FetchIdentity().User;
    const bool isDisconnected = previous.IsAnonymous() && RememberedLinks::WasEverLinked(previous.ID);
    ProgressKept = progressKept && !isDisconnected;
}

Task<> PreviousAccount::Settle() {
    if (!settling || settling->IsDone()) settling = TryToSettle();
    return *settling;
}

Task<> PreviousAccount::TryToSettle() {
    if (!Exists()) co_return;
    const std::stop_token wanted = remembered.StopToken();
    const Reply reply = AWAIT(SendDecision(ProgressKept));
    if (wanted.stop_requested()) co_return;  // the previous account has changed in the meantime
    // Don't believe the first refusal: it may come from another server, or from one that has lost its data.
    const std::string id = Storage().FetchIdentity().User.ID;
    if (reply == Reply::Accepted || RecordRefusal("account " + id, reply == Reply::Refused)) co_return Forget();
    needsRetry = true;
    Backend().RetryLater();
}

Task<Reply> PreviousAccount::SendDecision(bool progressKept) {
    const AuthUser previous = Storage().FetchIdentity().User;
    const bool isDone = !previous.IsValid() || previous.ID == Backend().userID;
    if (isDone || (!previous.IsAnonymous() && !progressKept)) co_return Reply::Accepted;
    const auto account =
        std::make_shared<DefaultAuthService>(Log(LogChannels::Console("auth", LogLevel::All)), Options());
    std::string token;
    try {  // the stored token may be old: the player may have taken hours to choose a profile
        token = AWAIT(account->LoadAndRefresh()).Token;
    } catch (const std::exception&) {  // already logged by `DefaultAuthService`
        co_return account->IsStoredRefused() ? Reply::Refused : Reply::None;
    }
    // Use the links from the backend, because those on the device may be out of date.
    const bool isGuest = account->User().IsAnonymous();
    if (progressKept) {
        if (AWAIT(QuvoTeamManager::Instance().ReplaceUser(token)) == Reply::None) co_return Reply::None;
        ProgressKept = false;  // nothing is left to move
    }
    if (!isGuest) co_return Reply::Accepted;
    // Leave out the ids of the device, because somebody still plays on it.
    co_return AWAIT(SendForReply({.Name = "GDPRDeleteRequest",
                                  .Method = "POST",
                                  .Path = "/v1.0/gdpr/delete",
                                  .Body = ToJson(GDPRDeleteDataRequest()),
                                  .Token = token,
                                  .Proof = "{}",
                                  .RefreshesToken = false}));
}

}  // namespace brisklane
