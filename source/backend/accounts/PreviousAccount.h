#pragma once

#include "backend/identity/AuthRecords.h"
#include "engine/core/CancelScope.h"
#include "engine/core/Singleton.h"
#include "engine/core/Task.h"
#include "game/profile/Saved.h"

namespace brisklane {

// The account that the player has left for another one. If the player keeps this device's progress, the new account
// gets the old one's place in the team. If the old account was a guest, it is deleted, because nobody could sign in to
// it again. The device remembers the old account until the backend has done this. Main thread only.
class PreviousAccount : public Singleton<PreviousAccount> {
public:
    void Remember(const AuthStoredIdentity& previous);
    void Forget();
    bool Exists() const;
    // True if the player has switched to another account, and it isn't decided yet which progress to keep.
    bool IsUndecided() const;

    // True if the player continues with that account's progress. Saved together with the progress.
    Saved<bool> ProgressKept{"PreviousAccountComesAlong"};
    // Tells the backend what to do with the account, and retries until it replies. Call it once it is decided which
    // progress the player keeps.
    Task<> Settle();

private:
    friend Singleton;
    void Initialize() override;
    // Returns true if there is nothing left to send.
    Task<bool> SendDecision();

    CancelScope remembered;
    bool isSettling = false;
    bool needsRetry = false;
};

}  // namespace brisklane
