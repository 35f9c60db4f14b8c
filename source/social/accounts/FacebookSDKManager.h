#pragma once

#include <optional>

#include "engine/core/ScopedPause.h"
#include "engine/scene/SceneSingleton.h"
#include "sdk/FacebookSdk.h"

namespace brisklane {

// Starts the Facebook SDK in scenes without accounts, and pauses the game while the SDK covers the screen. Never asks
// for consent: the game's own scenes use `AuthenticationManager` instead. Friends and pictures are in `FriendsCache`.
class FacebookSDKManager : public SceneSingleton<FacebookSDKManager> {
public:
    void Start() override { InitFacebook(); }

    static Task<FacebookSdk::LoginResult> LoginFB();
    // Loads the player's friends unless they are known already.
    static void TryGetFriend();
    static void Logout();

private:
    void Initialize() override;
    void OnGameShown(bool shown) { shown ? pause.reset() : void(pause.emplace()); }
    static Task<> InitFacebook();

    std::optional<ScopedPause> pause;
};
BOOST_DESCRIBE_STRUCT(FacebookSDKManager, (Component), ())

}  // namespace brisklane
