#include "backend/accounts/PreviousAccount.h"

#include "backend/clients/QuvoTeamManager.h"
#include "backend/identity/AuthErrors.h"
#include "backend/identity/DefaultAuthService.h"
#include "backend/session/BackendCall.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/core/Log.h"
#include "foundation/logging/LogChannels.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {
namespace {

AuthStorage Storage() {
    return AuthStorage(Log(LogChannels::Console("auth", LogLevel::All)), {.Workspace = "previous"});
}

}  // namespace

void PreviousAccount::Initialize() {
    Session().Retry.Add([this] { Settle(); });
}

void PreviousAccount::Remember(const AuthStoredIdentity& previous) { Storage().StoreIdentity(previous); }
void PreviousAccount::Forget() { Storage().Clear(); }
bool PreviousAccount::Exists() const { return Storage().FetchIdentity().IsValid(); }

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

Task<Reply> PreviousAccount::TryToSettle() {
    const AuthStoredIdentity previous = Storage().FetchIdentity();
    // If it is the current account, it couldn't be stored as such. Keep it for `ReturnIfOwner`.
    if (!previous.IsValid() || previous.User.ID == Session().userID) co_return Reply::Accepted;
    Reply reply = Reply::None;
    if (CustomDataManager::Instance()->FlushToDisk()) reply = AWAIT(ReportChange(previous));
    // In the meantime, the account may have been forgotten, or replaced by another one.
    if (Storage().FetchIdentity().User.ID != previous.User.ID) co_return Exists() ? Reply::None : Reply::Accepted;
    // Don't believe the first refusal: it may come from another server, or from one that has lost its data.
    if (reply == Reply::Accepted || RecordRefusal("account " + previous.User.ID, reply == Reply::Refused))
        Forget();
    else
        Session().RetryLater();
    co_return reply;
}

Task<Reply> PreviousAccount::ReportChange(AuthStoredIdentity previous) {
    if (!MovesTeam && !IsGuest) co_return Reply::Accepted;
    previous.IdentityToken = {};  // it may have expired, even if the device's clock says otherwise
    try {
        previous = AWAIT(Session().AuthService().RenewOther(previous));
    } catch (const InvalidRefreshTokenException&) {
        co_return Reply::Refused;
    } catch (const InvalidUserException&) {
        co_return Reply::Refused;
    } catch (const std::exception&) {
        LogFailure("ReplaceUser");
        co_return Reply::None;
    }
    const Reply reply = AWAIT(TeamClient().ReplaceUser(previous.IdentityToken.Token, MovesTeam));
    co_return reply == Reply::None ? reply : Reply::Accepted;  // after a refusal, there is nothing left to move
}

}  // namespace brisklane
