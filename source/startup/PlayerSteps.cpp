#include "startup/PlayerSteps.h"

#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/profile/CloudProfileDataManager.h"
#include "store/adverts/AdsManager.h"

namespace brisklane {

Task<> AuthBootstrapper::Run(std::stop_token stop) {
    QuvoAuthenticationManager& accounts = QuvoAuthenticationManager::Instance();
    accounts.AuthServiceInitialise();
    return accounts.LoadUserIdentity(std::move(stop));
}

Task<> ProfileBootstrapper::Run(std::stop_token) { return CloudProfileDataManager::Instance()->DownloadProfileData(); }

Task<> AdsBootstrapper::Run(std::stop_token) { return AdsManager::Instance()->StartAds(); }

}  // namespace brisklane
