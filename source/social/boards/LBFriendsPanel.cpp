#include "social/boards/LBFriendsPanel.h"

#include "engine/scene/Describe.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/neighbours/HomeScreens.h"
#include "game/popups/PopupManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(LBFriendsPanel);

void LBFriendsPanel::UpdateLB() {
    const bool isOpen = LoadedGameConfigurations::Instance().miscellaneousConfigs->FeatureSwitchConfig.FriendsLBEnabled;
    const bool isConnected = isOpen && SignIns::Get().IsSignedInWithFacebook();
    comingSoon->SetActive(!isOpen);
    connectFbPanel->SetActive(isOpen && !isConnected);
    if (isConnected) return static_cast<void>(Show<LBRankPanel>(LeaderboardManager::Instance().Friends));
    msgObj->Object().SetActive(false);
    rankObj->Object().SetActive(false);
}

void LBFriendsPanel::ConnectFb() { PopupManager::Open(eGamePopups::SOCIAL_AUTHENTICATION_POPUP); }

}  // namespace brisklane
