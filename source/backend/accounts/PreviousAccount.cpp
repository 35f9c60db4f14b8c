#include "backend/accounts/PreviousAccount.h"

#include "backend/clients/QuvoTeamManager.h"
#include "backend/identity/DefaultAuthService.h"
#include "backend/session/BackendCall.h"
#include "backend/session/QuvoBackendService.h"
#include "backend/session/UnderWay.h"
#include "backend/wire/AccountRecords.h"
#include "foundation/logging/LogChannels.h"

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
    Backend().AskAgain.Add([this] {
        if (isDue) Settle();
    });
}

void PreviousAccount::Remember(const AuthStoredIdentity& left) {
    remembered.End();
    isDue = false;
    Storage().StoreIdentity(left);
}

void PreviousAccount::Forget() {
    remembered.End();
    isDue = false;
    Storage().Clear();
}

bool PreviousAccount::IsThere() const { return Storage().FetchIdentity().IsValid(); }

Task<> PreviousAccount::Settle() {
    if (isSettling || !IsThere()) co_return;
    const UnderWay settling(isSettling);
    const std::stop_token wanted = remembered.StopToken();
    const bool isHeard = AWAIT(Tell());
    if (wanted.stop_requested()) co_return;  // the previous account has changed in the meantime
    if (isHeard) co_return Forget();
    isDue = true;
    Backend().AskAgainLater();
}

Task<bool> PreviousAccount::Tell() {
    const AuthUser left = Storage().FetchIdentity().User;
    const bool comesAlong = ComesAlong;
    if (left.ID == Backend().userID || (!left.IsAnonymous() && !comesAlong)) co_return true;
    const auto account =
        std::make_shared<DefaultAuthService>(Log(LogChannels::Console("auth", LogLevel::All)), Options());
    std::string token;
    try {  // the stored token may be old: the player may have taken hours to choose a profile
        token = AWAIT(account->LoadAndRefresh()).Token;
    } catch (const std::exception&) {  // already logged by `DefaultAuthService`
        // Don't believe the first refusal: it may come from another server, or from one that has lost its data.
        co_return RecordRefusal("account " + left.ID, account->IsStoredRefused());
    }
    // Use the links from the backend, because those on the device may be out of date.
    const bool isGuest = account->User().IsAnonymous();
    if (comesAlong) {
        if (AWAIT(QuvoTeamManager::Instance().ReplaceUser(token)) == Reply::None) co_return false;
    }
    if (!isGuest) co_return true;
    // Leave out the ids of the device, because somebody still plays on it.
    co_return AWAIT(Converse({.Name = "GDPRDeleteRequest",
                              .Method = "POST",
                              .Path = "/v1.0/gdpr/delete",
                              .Body = ToJson(GDPRDeleteDataRequest()),
                              .Token = token,
                              .Proof = "{}",
                              .RefreshesToken = false})) != Reply::None;
}

}  // namespace brisklane
