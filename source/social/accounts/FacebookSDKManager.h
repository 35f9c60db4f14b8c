#pragma once

#include <optional>

#include "engine/core/ScopedPause.h"
#include "engine/scene/SceneSingleton.h"
#include "sdk/FacebookSdk.h"

namespace brisklane {

// For scenes without accounts that still want the social network: starts its kit, and lets the game's time stand still
// while the kit covers the game. It asks nobody for consent; the game's own scenes leave that to AuthenticationManager.
// Friends and pictures stand in the FriendsBook.
class FacebookSDKManager : public SceneSingleton<FacebookSDKManager> {
public:
    void Start() override { InitFacebook(); }

    static Task<FacebookSdk::LoginResult> LoginFB();
    // Reads the player's friends, unless they are known.
    static void TryGetFriend();
    static void Logout();

private:
    void Initialize() override;
    void OnGameShown(bool shown) { shown ? standStill.reset() : void(standStill.emplace()); }
    static Task<> InitFacebook();

    std::optional<ScopedPause> standStill;
};
BOOST_DESCRIBE_STRUCT(FacebookSDKManager, (Component), ())

}  // namespace brisklane
