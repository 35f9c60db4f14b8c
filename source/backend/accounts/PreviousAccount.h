#pragma once

#include "backend/identity/AuthRecords.h"
#include "backend/session/BackendCall.h"
#include "engine/core/Singleton.h"
#include "engine/core/Task.h"
#include "game/profile/Saved.h"

namespace brisklane {

// The account that this device has left for another one, until the backend knows that the player has changed. It is
// never deleted, because somebody else may play in it, for example on a copied phone. Main thread only.
class PreviousAccount : public Singleton<PreviousAccount> {
public:
    void Remember(const AuthStoredIdentity& previous);
    void Forget();
    bool Exists() const;
    // Returns to this account if it still owns the progress on this device, because the game was killed before it had
    // saved the next player's progress. Call it at the start, before the account is loaded.
    void ReturnIfOwner();

    // True if its place in the team follows the player. Saved together with the progress.
    Saved<bool> MovesTeam{"PreviousAccountComesAlong"};
    // True if it was a guest, who can't return. "Delete profile" then also deletes the guest.
    Saved<bool> IsGuest{"PreviousAccountIsGuest"};
    // Reports the change to the backend, once the next player's progress is on the disk. Returns the result of the
    // first attempt, and retries until the backend replies.
    Task<Reply> Settle();

private:
    friend Singleton;
    void Initialize() override;
    Task<Reply> TryToSettle();
    // Returns `Reply::Refused` if the backend doesn't know the account any more.
    Task<Reply> ReportChange(AuthStoredIdentity previous);

    std::optional<Task<Reply>> settling;
};

}  // namespace brisklane
