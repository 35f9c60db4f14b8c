/*
 * Brings up the SDK when its scene starts, then shares `FacebookAuthManager::SetUpSdk` and loads
 * the friends without waiting for them.
 */
#include "social/accounts/FacebookSDKManager.h"

#include "engine/scene/Describe.h"
#include "game/config/records/MiscellaneousData.h"
#include "social/accounts/FacebookAuthManager.h"
#include "social/accounts/FriendsCache.h"

namespace brisklane {

DESCRIBE_COMPONENT(FacebookSDKManager);

// `OnGameShown(false)` creates the pause and `OnGameShown(true)` drops it, so repeated calls never
// stack up pauses.
void FacebookSDKManager::Initialize() { Facebook().GameShown.Add(this, &FacebookSDKManager::OnGameShown); }

Task<> FacebookSDKManager::InitFacebook() {
    // An SDK that already runs isn't started again, but the setup below is still repeated.
    if (!Facebook().IsInitialized()) AWAIT(Facebook().Init());
    AWAIT(FacebookAuthManager::SetUpSdk());
    FriendsCache::Instance().GetFriends();
}

Task<FacebookSdk::LoginResult> FacebookSDKManager::LoginFB() {
    std::vector<std::string> permissions{"public_profile"};
    if (Miscellaneous().FeatureSwitchConfig.FriendsLBEnabled) permissions.insert(permissions.begin(), "user_friends");
    // Returns the SDK's task directly, so the caller has to handle its exceptions, unlike with
    // `FacebookAuthManager::LoginFB`.
    return Facebook().LogInWithReadPermissions(permissions);
}

void FacebookSDKManager::TryGetFriend() {
    if (!FriendsCache::Instance().Ids()) FriendsCache::Instance().GetFriends();
}

void FacebookSDKManager::Logout() {
    FriendsCache::Instance().Close();
    Facebook().LogOut();
}

}  // namespace brisklane
