#include "social/accounts/BackendServiceManager.h"

#include "backend/session/QuvoBackendService.h"
#include "engine/device/Device.h"

namespace brisklane {

bool BackendServiceManager::IsInternetReachable() const {
    return engine::Device::InternetReachability() != engine::Reachability::None;
}

bool BackendServiceManager::IsAuthenticated() const { return QuvoBackendService::Instance().Authenticated(); }

bool BackendServiceManager::IsAnonymous() const { return QuvoBackendService::Instance().IsAnonymous(); }

bool BackendServiceManager::IsProfileLoaded() const { return QuvoBackendService::Instance().isProfileLoaded; }

const std::string& BackendServiceManager::UserId() const { return QuvoBackendService::Instance().userID; }

}  // namespace brisklane
