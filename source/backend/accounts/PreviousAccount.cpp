#include "backend/accounts/PreviousAccount.h"

#include "backend/clients/QuvoTeamManager.h"
#include "backend/identity/DefaultAuthService.h"
#include "backend/session/BackendCall.h"
#include "backend/session/QuvoBackendService.h"
#include "backend/wire/AccountRecords.h"
#include "engine/core/Log.h"
#include "foundation/logging/LogChannels.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {
namespace {

AuthServiceOptions Options() {
    return {.Workspace = "previous",
            .Backend =
                AuthServiceOptions::HttpBackend{.Endpoint = Session().serverURL, .Requester = Session().httpRequester}};
}
AuthStorage Storage() { return AuthStorage(Log(LogChannels::Console("auth", LogLevel::All)), Options()); }

}  // namespace

void PreviousAccount::Initialize() {
    Session().Retry.Add([this] { Settle(); });
}

void PreviousAccount::Remember(const AuthStoredIdentity& previous) { Storage().StoreIdentity(previous); }
void PreviousAccount::Forget() { Storage().Clear(); }
bool PreviousAccount::Exists() const { return Storage().FetchIdentity().IsValid(); }
AuthUser PreviousAccount::User() const { return Storage().FetchIdentity().User; }

void PreviousAccount::ReturnIfOwner() {
    const AuthStoredIdentity former = Storage().FetchIdentity();
    if (!former.IsValid() || former.User.ID != Player().QuvoUserID.Get()) return;
    LogInfo("Returning to the account {}", former.User.ID);
    DefaultAuthService& service = Session().AuthService();
    // If the disk is full, the player still returns, and the next start tries to store it again.
    CatchAndLog("returning to the account", [&] {
        service.Enter(former);
        service.Leave();  // the start-up loads it again
        Forget();
    });
}

Task<Reply> PreviousAccount::Settle() {
    if (!settling || settling->IsDone()) settling = TryToSettle();
    return *settling;
}

Task<Reply> PreviousAccount::SettleWithoutTeam() {
    if (settling) AWAIT(*settling);  // it may be deleting the same guest
    co_return AWAIT(SendDecision(false));
}

Task<Reply> PreviousAccount::TryToSettle() {
    // If it is the current account, it couldn't be stored as such. Keep it for `ReturnIfOwner`.
    if (!Exists() || User().ID == Session().userID) co_return Reply::Accepted;
    if (!CustomDataManager::Instance()->FlushToDisk()) {
        Session().RetryLater();
        co_return Reply::None;
    }
    const std::string id = User().ID;
    const Reply reply = AWAIT(SendDecision(MovesTeam));
    // In the meantime, the account may have been settled, or replaced by another one.
    if (User().ID != id) co_return Exists() ? Reply::None : Reply::Accepted;
    // Don't believe the first refusal: it may come from another server, or from one that has lost its data.
    if (reply == Reply::Accepted || RecordRefusal("account " + id, reply == Reply::Refused))
        Forget();
    else
        Session().RetryLater();
    co_return reply;
}

Task<Reply> PreviousAccount::SendDecision(bool movesTeam) {
    const AuthUser previous = User();
    const bool isDone = !previous.IsValid() || previous.ID == Session().userID;
    if (isDone || (!previous.IsAnonymous() && !movesTeam)) co_return Reply::Accepted;
    const auto account =
        std::make_shared<DefaultAuthService>(Log(LogChannels::Console("auth", LogLevel::All)), Options());
    std::string token;
    try {  // the stored token may have expired
        token = AWAIT(account->LoadAndRefresh()).Token;
    } catch (const std::exception&) {  // already logged by `DefaultAuthService`
        co_return account->IsStoredRefused() ? Reply::Refused : Reply::None;
    }
    if (movesTeam) {
        if (AWAIT(TeamClient().ReplaceUser(token)) == Reply::None) co_return Reply::None;
        MovesTeam = false;  // nothing is left to move
    }
    if (!previous.IsAnonymous()) co_return Reply::Accepted;
    // Leave out the ids of the device. The backend then keeps an account that was ever linked, perhaps on another one.
    co_return AWAIT(SendForReply({.Name = "GDPRDeleteRequest",
                                  .Method = "POST",
                                  .Path = "/v1.0/gdpr/delete",
                                  .Body = ToJson(GDPRDeleteDataRequest()),
                                  .Token = token,
                                  .Proof = "{}",
                                  .RefreshesToken = false}));
}

}  // namespace brisklane
