#pragma once

#include "backend/identity/AuthRecords.h"
#include "backend/session/BackendCall.h"
#include "engine/core/Singleton.h"
#include "engine/core/Task.h"
#include "game/profile/Saved.h"

namespace brisklane {

// The account that this device has left for another one, until the backend knows what becomes of it. A guest is
// deleted, because nobody could sign in to it again. All other accounts live on. Main thread only.
class PreviousAccount : public Singleton<PreviousAccount> {
public:
    void Remember(const AuthStoredIdentity& previous);
    void Forget();
    bool Exists() const;
    // Returns to this account if it still owns the progress on this device, because the game was killed before it had
    // saved the next player's progress. Call it at the start, before the account is loaded.
    void ReturnIfOwner();

    // True until its place in the team has followed the player. Saved together with the progress.
    Saved<bool> MovesTeam{"PreviousAccountComesAlong"};
    // Tells the backend what becomes of the account, once the next player's progress is on the disk. Returns the result
    // of the first attempt, and retries until the backend replies.
    Task<Reply> Settle();
    // Like `Settle`, but doesn't move the team or retry. Call it before the current account is deleted.
    Task<Reply> SettleWithoutTeam();

private:
    friend Singleton;
    void Initialize() override;
    // Without an id if there is no such account.
    AuthUser User() const;
    Task<Reply> TryToSettle();
    // Moves the account's place in the team to the current account if `movesTeam` is true. Then deletes the account if
    // it was a guest. Sends nothing if there is none. Returns `Reply::Refused` if the backend doesn't know the account
    // any more.
    Task<Reply> SendDecision(bool movesTeam);

    std::optional<Task<Reply>> settling;
};

}  // namespace brisklane
