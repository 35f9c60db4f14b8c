#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/core/Singleton.h"

namespace brisklane {

// Knows who plays on this device. Whoever tells an outside service of the player, or keeps what is still to be told,
// listens here, and then tells anew what holds now, or ends. Main thread.
class CurrentPlayer : public engine::Singleton<CurrentPlayer> {
public:
    // Another player may come: what outside services chose for this one, adverts say, or were told is not for the next.
    engine::Event<> Left;
    // After that: the player has deleted all that is kept. What waits to be sent is not sent any more.
    engine::Event<> Deleted;
    // The same player has given the consent or taken it back.
    engine::Event<> ConsentChanged;

    // Another account is another player.
    void SignedIn(const std::string& newAccount);
    void Delete();

    // Under which outside services know the player: the account, or the device while there is none.
    static std::string Id();
    // Whether they may use what they learn. A child's profile may hold an older yes.
    static bool MayBeTracked();

private:
    std::string account;
};

}  // namespace brisklane
