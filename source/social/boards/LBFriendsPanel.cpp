/*
 * Chooses between the friends board, an invitation to connect and a coming-soon notice. UpdateLB
 * decides from the feature switch, the account link and the friends permission, and runs again
 * when the board changes or after a connect step. It only redraws; the rows are fetched by
 * LeaderboardManager, which the FriendsSent handler calls.
 */
#include "social/boards/LBFriendsPanel.h"

#include "backend/accounts/QuvoAuthenticationManager.h"
#include "engine/scene/Describe.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/interfaces/HomeScreens.h"
#include "game/texts/TextBrisklane.h"
#include "social/accounts/AuthenticationManager.h"
#include "social/accounts/FriendsCache.h"

namespace brisklane {

DESCRIBE_COMPONENT(LBFriendsPanel);

void LBFriendsPanel::Wake() {
    LeaderboardManager& boards = LeaderboardManager::Instance();
    ListenTo(boards.Friends);
    AccountLinks().FriendsSent.Add(WeakRef<WeakRefTarget>(this), [this, &boards] {
        if (IsActive()) boards.UpdateLeaderboardData();
    });
}

// Both the Facebook sign-in and the account's link with it must be there; with just one, ConnectFb
// goes through ConnectAccount.
bool LBFriendsPanel::IsLinked() {
    return SignIns::Get().IsSignedInWithFacebook() && AccountLinks().HasProvider(AuthProvider::Facebook);
}

void LBFriendsPanel::UpdateLB() {
    const bool isOpen = Miscellaneous().FeatureSwitchConfig.FriendsLBEnabled;
    const bool isConnected = isOpen && IsLinked() && FriendsCache::HasFriendsPermission();
    comingSoon->SetActive(!isOpen);
    // Also covers a linked account without the friends permission, which ConnectFb then asks for.
    connectFbPanel->SetActive(isOpen && !isConnected);
    const bool canConnect = CanSignInWith(Authentication_Type::FACEBOOK);
    connectButton->SetActive(canConnect);
    connectMessage->SetStringId(canConnect ? "strConnectFriends" : "strFriendsInTeam");
    connectText->SetStringId(IsSecondNetwork(Authentication_Type::FACEBOOK) ? "strAddFacebook" : "strFacebookLogin");
    if (isConnected) return static_cast<void>(Show<LBRankPanel>(LeaderboardManager::Instance().Friends));
    // Show sets these two on the connected path; here both must be hidden, or an earlier list
    // would stay next to the invitation.
    msgObj->Object().SetActive(false);
    rankObj->Object().SetActive(false);
}

void LBFriendsPanel::ConnectFb() {
    if (IsLinked()) {
        SignInProviders().facebookAuthManager.RequestFriendsPermission().WhenDone([self = WeakRef(this)] {
            if (self && self->IsActive()) self->UpdateLB();
        });
        return;
    }
    ConnectAccount(Authentication_Type::FACEBOOK, [self = WeakRef(this)](bool linked) {
        if (linked && self && self->IsActive()) self->UpdateLB();
    });
}

}  // namespace brisklane
