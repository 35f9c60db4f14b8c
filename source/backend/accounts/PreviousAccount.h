#pragma once

#include "backend/identity/AuthRecords.h"
#include "backend/session/BackendCall.h"
#include "engine/core/CancelScope.h"
#include "engine/core/Singleton.h"
#include "engine/core/Task.h"
#include "game/profile/Saved.h"

namespace brisklane {

// The account that the player has left for another one. If the player keeps this device's progress, the new account
// gets the old one's place in the team. If the old account was a guest, it is deleted, because nobody could sign in to
// it again. After "Disconnect", an account looks like a guest, but the backend keeps it. The device remembers the old
// account until the backend has done this. Main thread only.
class PreviousAccount : public Singleton<PreviousAccount> {
public:
    void Remember(const AuthStoredIdentity& previous);
    void Forget();
    bool Exists() const;
    // True if the player has switched to another account, and it isn't decided yet which progress to keep.
    bool IsUndecided() const;
    // Decides which progress the player keeps. Call it before the profile is assigned to the new account.
    void Decide(bool progressKept);

    // True if the player continues with that account's progress, until its place in the team has followed. Saved
    // together with the progress.
    Saved<bool> ProgressKept{"PreviousAccountComesAlong"};
    // Tells the backend what to do with the account. Finishes after the first attempt, and retries until the backend
    // replies. Call it once it is decided which progress the player keeps.
    Task<> Settle();
    // Gives the previous account's place in the team to the current one if `progressKept` is true. Then deletes the
    // previous account if it was a guest. Sends nothing if there is none. Returns `Reply::Refused` if the backend
    // doesn't know the previous account any more.
    Task<Reply> SendDecision(bool progressKept);

private:
    friend Singleton;
    void Initialize() override;
    Task<> TryToSettle();

    CancelScope remembered;
    std::optional<Task<>> settling;
    bool needsRetry = false;
};

}  // namespace brisklane
