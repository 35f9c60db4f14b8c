#include "backend/session/QuvoBackendService.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

#include "backend/identity/AuthErrors.h"
#include "backend/identity/DefaultAuthService.h"
#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "foundation/Settings.h"
#include "foundation/network/BackendSettings.h"
#include "foundation/network/NetworkConnectionListener.h"
#include "game/profile/WhoPlays.h"
#include "game_data/DefaultPylonService.h"

namespace brisklane {
namespace {

// In seconds.
constexpr double firstPause = 30, longestPause = 300;
constexpr double longestTry = 15;
constexpr double longestLeftAlone = 3600;

ClientExperiment LoadedExperiment() {
    const auto& service = PylonConfigDataManager::Instance().pylonService;
    return service && service->ExperimentLoaded() ? *service->ExperimentLoaded() : ClientExperiment{"", ""};
}

}  // namespace

QuvoBackendService::QuvoBackendService() : serverURL(Settings::Fetch<BackendSettings>()->DevelopmentServerURL) {
    NetworkConnectionListener::Instance().InternetAvailabilityChanged.Add([](bool available) {
        if (available && Instance().nextDue && !Instance().IsLeftAlone()) Instance().AskAgain();
    });
}

bool QuvoBackendService::IsAnonymous() const {
    return Authenticated() && authService && authService->User().IsAnonymous();
}

std::string QuvoBackendService::LoadedExperimentName() const { return LoadedExperiment().experiment; }
std::string QuvoBackendService::LoadedVariantName() const { return LoadedExperiment().variant; }

void QuvoBackendService::SignIn(AuthIdentityToken token, const std::string& user) {
    if (!userID.empty() && userID != user) {
        account.End();
        isProfileLoaded = false;
    }
    authIdentityToken = std::move(token);
    userID = user;
    WhoPlays::Instance().SignedIn(user);
}

void QuvoBackendService::SignOut() {
    account.End();
    authIdentityToken = {};
    isProfileLoaded = false;
    AskAgainLater();
}

Task<AuthIdentityToken> QuvoBackendService::RefreshIdentityToken(std::stop_token stop) {
    try {
        if (!authService) throw IdentityNotAvailableException("The account's service is not there yet");
        const std::shared_ptr<DefaultAuthService> service = authService;
        const Task<AuthIdentityToken> refreshed = service->RefreshIdentityToken(std::move(stop));
        SignIn(co_await refreshed, service->User().ID);
    } catch (const NetworkException&) {
        LogWarning("RefreshIdentityToken NetworkException");
    } catch (const IdentityNotAvailableException&) {
        LogWarning("RefreshIdentityToken IdentityNotAvailableException");
    } catch (const std::exception& error) {
        LogWarning("RefreshIdentityToken Exception {}", error.what());
        // A refused account is left for good; the next look for one finds another.
        if (authService->State() == AuthState::None) SignOut();
    }
    co_return authIdentityToken;
}

void QuvoBackendService::AskAgainLater(boost::source_location by) {
    const double now = Clock::RealTime();
    Asker& asker = askers[fmt::format("{}:{}", by.file_name(), by.line())];
    if (asker.due > now) return;
    const bool hasFailedAgain = asker.due >= 0 && now - asker.due < longestTry;
    asker.failures = hasFailedAgain ? asker.failures + 1 : 0;
    asker.due = now + std::min(std::ldexp(firstPause, std::max(asker.failures - 1, 0)), longestPause);
    if (!nextDue || asker.due < *nextDue) Wait(asker.due);
}

Task<> QuvoBackendService::Wait(double due) {
    nextDue = due;
    while (Clock::RealTime() < std::max(due, leftAloneUntil)) {
        const Task<> pause = Delay(std::max(due, leftAloneUntil) - Clock::RealTime());
        co_await pause;
    }
    if (nextDue != due) co_return;  // somebody else's time has come before
    nextDue.reset();
    AskAgain();
    for (const auto& [place, asker] : askers)
        if (asker.due > Clock::RealTime() && (!nextDue || asker.due < *nextDue)) Wait(asker.due);
}

void QuvoBackendService::LeaveAlone(double seconds) {
    leftAloneUntil = std::max(leftAloneUntil, Clock::RealTime() + std::min(seconds, longestLeftAlone));
}
bool QuvoBackendService::IsLeftAlone() const { return Clock::RealTime() < leftAloneUntil; }

}  // namespace brisklane
