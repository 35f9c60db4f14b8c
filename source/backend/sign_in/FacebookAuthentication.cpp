/*
 * Drives the Facebook SDK and keeps a copy of its access token. The token comes either from a
 * session that the SDK already has when `Init` runs, or from a login in `RequestCredentials`,
 * which fails if there is no token yet and the SDK isn't initialised. A logout that comes too
 * early is noted in the preferences, and the next successful `Init` carries it out.
 */
#include "backend/sign_in/FacebookAuthentication.h"

#include "engine/core/Json.h"
#include "engine/data/Preferences.h"

namespace brisklane {
namespace {

// `Init` checks only whether this key exists, not its value.
constexpr const char* pendingLogout = "FacebookLogoutIsDue";

}  // namespace

void FacebookAuthentication::SetConsent(bool given) const {
    if (given)
        Facebook().SetDataProcessingOptions({});
    else
        Facebook().SetDataProcessingOptions({"LDU"}, 1, 1000);
}

void FacebookAuthentication::SetToken(const FacebookSdk::AccessToken& token) {
    credentials = {token.UserId, token.Token};
}

void FacebookAuthentication::Fail(const std::string& why) const {
    log.Error(why);
    throw FacebookAuthException(why);
}

Task<bool> FacebookAuthentication::Init(bool hasUserConsent) {
    if (Facebook().IsInitialized()) {
        AWAIT(Yield());
        log.Warning("Init called but Facebook SDK already initialized. Setting consent only.");
    } else
        AWAIT(Facebook().Init());
    SetConsent(hasUserConsent);
    if (!Facebook().IsInitialized()) co_return false;
    // This must come before the token is read, or the session that the player wanted to leave
    // would become `credentials` again. The SDK is initialised by now, so `Disconnect` logs out
    // and doesn't set the key anew.
    if (Preferences::Has(pendingLogout)) {
        Disconnect();
        Preferences::Delete(pendingLogout);
    }
    if (const auto token = Facebook().CurrentAccessToken()) SetToken(*token);
    co_return true;
}

Task<FacebookCredentials> FacebookAuthentication::RequestCredentials(std::stop_token stop,
                                                                     std::vector<std::string> permissions) {
    if (!IsConnected()) {
        if (!Facebook().IsInitialized()) Fail("Facebook SDK is not initialized. Please call the async Init function.");
        if (!Facebook().IsLoggedIn()) CheckLogin(AWAIT(Facebook().LogInWithReadPermissions(permissions)));
        // The login doesn't know `stop`, so a request to stop takes effect only after the dialog
        // has ended. The SDK may be logged in by then, in which case the next call skips the
        // dialog and just fetches the token.
        if (stop.stop_requested()) throw TaskCanceledException();
        if (!Facebook().IsLoggedIn()) Fail("There was an error in the Facebook SDK login call.");
        const auto token = Facebook().CurrentAccessToken();
        if (!token) Fail("Facebook SDK logged in but AccessToken is null");
        SetToken(*token);
    }
    AWAIT(Yield());
    // For a player who was already connected, this is the first check of `stop`.
    if (stop.stop_requested()) throw TaskCanceledException();
    co_return credentials;
}

// Returns normally only if the login succeeded. A cancellation is tested first, so it wins even if
// there is an error text too.
void FacebookAuthentication::CheckLogin(const FacebookSdk::LoginResult& result) const {
    if (result.Cancelled) {
        const std::string text = "Facebook Login Canceled: " + result.Error;
        log.Error(text);
        throw OperationCanceledException(text);
    }
    if (result.Error.empty()) return;
    const std::string text = "Facebook SDK Error: " + result.Error;
    log.Error(text);
    if (!result.ErrorDictionary.empty())
        log.Error("Facebook SDK ErrorDictionary: " + WriteJson(result.ErrorDictionary));
    if (!result.RawResult.empty()) log.Error("Facebook SDK RawResult " + result.RawResult);
    // Both names are needed, as neither contains the other. An error such as "CONNECTION_FAILURE:
    // timeout" is thrown unchanged as a NetworkErrorException, while other errors get the prefix
    // "Facebook SDK Error: ".
    for (const char* networkError : {"CONNECTION_FAILURE", "CONNECT_FAILURE"})
        if (result.Error.find(networkError) != std::string::npos) throw NetworkErrorException(result.Error);
    throw FacebookAuthException(text);
}

// If the SDK isn't initialised, it can't log the player out, so `Init` does it later.
void FacebookAuthentication::Disconnect() {
    // Cleared in either case, so `IsConnected` is false at once, even if the logout itself has to
    // wait.
    credentials = {};
    if (Facebook().IsInitialized()) {
        if (Facebook().IsLoggedIn()) Facebook().LogOut();
    } else {
        Preferences::SetInt(pendingLogout, 1);
        Preferences::Save();
    }
}

}  // namespace brisklane
