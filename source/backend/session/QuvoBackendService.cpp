/*
 * Holds the current sign-in and paces retries after failed requests. RefreshIdentityToken passes a
 * renewed token to SignIn, or calls SignOut if the account is refused. Both end the `account`
 * scope when the player leaves an account. RetryLater starts Wait, which raises Retry after a
 * pause. Listeners such as the outbox then try again and call RetryLater if they fail, which makes
 * the next pause longer.
 */
#include "backend/session/QuvoBackendService.h"

#include <algorithm>

#include "analytics/mirror/AnalyticsWrapper.h"
#include "backend/identity/AuthErrors.h"
#include "backend/identity/DefaultAuthService.h"
#include "backend/session/ScopedFlag.h"
#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "engine/data/Preferences.h"
#include "foundation/Settings.h"
#include "foundation/network/BackendSettings.h"
#include "foundation/network/NetworkConnectionListener.h"
#include "game/profile/CurrentPlayer.h"
#include "game_data/DefaultPylonService.h"

namespace brisklane {
namespace {

// In seconds.
constexpr double shortestPause = 30, longestPause = 300;
// A failure within this time after a retry counts as the same problem going on.
constexpr double longestTry = 15;
constexpr const char* signInClientKey = "SignInClient";

}  // namespace

QuvoBackendService::QuvoBackendService() : serverURL(Settings::Fetch<BackendSettings>()->DevelopmentServerURL) {
    NetworkConnectionListener::Instance().InternetAvailabilityChanged.Add([](bool available) {
        // Doesn't end the running Wait, which raises Retry once more when its pause is over.
        if (available && Instance().isWaiting) Instance().Retry();
    });
}

DefaultAuthService& QuvoBackendService::AuthService() const {
    if (!authService) throw IdentityNotAvailableException("The account service isn't initialised yet");
    return *authService;
}

// Also false without a token or service, so false doesn't prove that the account is linked.
bool QuvoBackendService::IsAnonymous() const {
    return Authenticated() && authService && authService->User().IsAnonymous();
}

std::string QuvoBackendService::SignInClient() const { return Preferences::GetText(signInClientKey); }

void QuvoBackendService::SetSignInClient(const std::string& client) {
    if (client == SignInClient()) return;
    Preferences::SetText(signInClientKey, client);
    Preferences::Save();
}

std::string QuvoBackendService::LoadedVariantName() const {
    const auto& service = PylonConfigDataManager::Instance().pylonService;
    return service && service->ExperimentLoaded() ? service->ExperimentLoaded()->variant : "";
}

void QuvoBackendService::SignIn(AuthIdentityToken token, const std::string& user) {
    // A renewed token for the same user leaves the scope and the loaded profile alone. SignOut
    // keeps `userID`, so this comparison also works after it.
    if (!userID.empty() && userID != user) {
        account.End();
        isProfileLoaded = false;
    }
    authIdentityToken = std::move(token);
    userID = user;
    pause = 0;  // retry sooner, because the backend replies again
    CurrentPlayer::Instance().SignedIn(user);
    AnalyticsWrapper::UpdateUserBackendID(user);  // only now, because reports forget the previous player
}

void QuvoBackendService::SignOut() {
    account.End();
    authIdentityToken = {};
    isProfileLoaded = false;
    RetryLater();
}

Task<bool> QuvoBackendService::RefreshIdentityToken(std::stop_token stop) {
    try {
        // Keeps the service alive while the coroutine is suspended.
        const std::shared_ptr<DefaultAuthService> service = AuthService().shared_from_this();
        SignIn(AWAIT(service->RefreshIdentityToken(std::move(stop))), service->User().ID);
        co_return true;
    } catch (const NetworkException&) {
        LogWarning("RefreshIdentityToken NetworkException");
    } catch (const IdentityNotAvailableException&) {
        LogWarning("RefreshIdentityToken IdentityNotAvailableException");
    } catch (const std::exception& error) {
        LogWarning("RefreshIdentityToken Exception {}", error.what());
        // The next search finds or creates another account.
        const bool isRefused = authService->State() == AuthState::None;
        // A refusal is a reply, too, so it returns true after signing out. Other errors return
        // false and keep the account.
        if (isRefused) SignOut();
        co_return isRefused;
    }
    co_return false;
}

void QuvoBackendService::RetryLater() {
    if (isWaiting) return;
    // With failures soon after each retry, `pause` goes 15, 30, 60, 120, 240, 300. Wait rests at
    // least 30 seconds, so the real pauses are 30, 30, 60, 120, 240, 300. The lower limit also
    // restarts the series after SignIn has set `pause` to 0.
    const bool hasFailedAgain = Clock::RealTime() < lastTryEnds;
    // Use the shortest pause twice, because most problems are short.
    pause = hasFailedAgain ? std::clamp(2 * pause, shortestPause / 2, longestPause) : shortestPause / 2;
    Wait();
}

Task<> QuvoBackendService::Wait() {
    {
        const ScopedFlag waiting(isWaiting);
        const double begin = Clock::RealTime();
        // Sleeps in steps of at most 30 seconds to notice a reset. If SignIn comes 100 seconds
        // into a pause of 240, the step that ends at about 120 is the last.
        const auto rest = [this, begin] {  // `SignIn` may reset the pause
            return begin + std::max(pause, shortestPause) - Clock::RealTime();
        };
        while (rest() > 0) AWAIT(Delay(std::min(rest(), shortestPause)));
    }
    // Set before Retry, because a listener may fail at once. The flag is already cleared here, so
    // its call to RetryLater can start the next wait.
    lastTryEnds = Clock::RealTime() + longestTry;
    Retry();
}

}  // namespace brisklane
