#pragma once

#include "backend/identity/AuthRecords.h"
#include "engine/core/CancelScope.h"
#include "engine/core/Singleton.h"
#include "engine/core/Task.h"
#include "game/profile/Saved.h"

namespace brisklane {

// The account that the player has left for another one. The device remembers it until the backend has heard what
// becomes of it: whoever goes on with this device's progress takes over its place in the team, and a guest, whom nobody
// could be again, is deleted. Main thread.
class PreviousAccount : public Singleton<PreviousAccount> {
public:
    void Remember(const AuthStoredIdentity& left);
    void Forget();
    bool IsThere() const;

    // Whether the player goes on with that account's progress; saved together with the progress.
    Saved<bool> ComesAlong{"PreviousAccountComesAlong"};
    // Tells the backend, again and again until it has heard. Call it when it is settled which progress counts.
    Task<> Settle();

private:
    friend Singleton;
    void Initialize() override;
    // Answers whether there is nothing more to tell.
    Task<bool> Tell();

    CancelScope remembered;
    bool isSettling = false;
    bool isDue = false;
};

}  // namespace brisklane
