#pragma once

#include <functional>
#include <memory>
#include <stop_token>

#include "backend/identity/AuthBackend.h"
#include "backend/identity/AuthStorage.h"
#include "engine/core/CancelScope.h"
#include "engine/core/Event.h"

namespace brisklane {

class IAuthIdentityTokenProvider {
public:
    virtual ~IAuthIdentityTokenProvider() = default;
    // Returns a valid token. Never finishes at once, but in a later turn of the main thread.
    virtual Task<AuthIdentityToken> ProvideIdentityToken(std::stop_token stop = {}) = 0;
    virtual Task<AuthIdentityToken> RefreshIdentityToken(std::stop_token stop = {}) = 0;
};

// Manages the player's account. Stores it on the device each time the backend has confirmed it. If the player leaves
// the account during a request, the request throws an IdentityNotAvailableException. Main thread only.
class DefaultAuthService : public IAuthIdentityTokenProvider, public std::enable_shared_from_this<DefaultAuthService> {
public:
    // Throws ArgumentException for invalid options.
    DefaultAuthService(Log log, const AuthServiceOptions& options);

    AuthState State() const { return state; }
    std::string ToString() const;
    const AuthUser& User() const { return identity.User; }
    const AuthStoredIdentity& Identity() const { return identity; }
    // The current token, which may have expired.
    const AuthIdentityToken& Token() const { return identity.IdentityToken; }
    // Raised when the backend has confirmed the account, for example after its links or tokens have changed.
    Event<const AuthUser&, const AuthIdentityToken&> OnIdentityVerified;

    // Loads the account of the last run, and returns once the backend has confirmed it. Throws an
    // IdentityNotAvailableException if there is none. If the backend refuses the account, it is kept for `FindRefused`.
    Task<AuthIdentityToken> LoadAndRefresh(std::stop_token stop = {});
    // True if the backend doesn't know the account on the device any more.
    bool IsStoredRefused() const { return isStoredRefused; }
    // Loads the account of the last run without a request to the backend.
    void Load();
    // Signs the player out, but keeps the account on the device.
    void Unload();
    // Signs the player out and deletes the account from the device.
    void Delete();

    // Returns an account that the backend refused earlier and knows again, or `nullopt`. If the current account was
    // refused earlier, too, only looks for accounts that were refused before it. Otherwise two accounts could replace
    // each other again and again. Throws a NetworkException if the backend doesn't reply.
    Task<std::optional<AuthStoredIdentity>> FindRefused(std::stop_token stop = {});
    // Lets `FindRefused` find this account at the next start.
    void StoreRefused(const AuthStoredIdentity& account) { storage.StoreRefused(account); }
    void ForgetRefused() { storage.ForgetRefused(); }
    // Replaces the current account, also on the device.
    void Enter(const AuthStoredIdentity& other);

    // Like `Unload`, but doesn't throw if nobody is signed in. Requests that are still running change nothing any more.
    void Leave();

    // Creates a guest. Throws if somebody is signed in.
    Task<AuthIdentityToken> Register(std::stop_token stop = {});
    // Returns the account that is linked to the provider's account, but stays in the current one. See `Enter`.
    Task<AuthStoredIdentity> LoginWithProvider(const AuthProviderCredentials& credentials, std::stop_token stop = {});
    // Returns the other account with a token that is still valid.
    Task<AuthStoredIdentity> RenewOther(AuthStoredIdentity other);
    Task<AuthIdentityToken> ConnectProvider(const AuthProviderCredentials& credentials, std::stop_token stop = {});
    Task<AuthIdentityToken> DisconnectProvider(const AuthProvider& provider, std::stop_token stop = {});

    Task<AuthIdentityToken> ProvideIdentityToken(std::stop_token stop = {}) override;
    Task<AuthIdentityToken> RefreshIdentityToken(std::stop_token stop = {}) override;

private:
    using LinkRequest = std::function<Task<AuthStoredIdentity>(const AuthIdentityToken& token)>;
    Task<AuthStoredIdentity> NewGuest(std::stop_token stop);
    Task<AuthIdentityToken> Renew(const AuthRefreshToken& token, std::stop_token stop);
    Task<AuthIdentityToken> ChangeLinks(LinkRequest send, const char* warning, std::stop_token stop);
    // Waits for the reply and makes it the current account. `warning` is logged for errors that have no message of
    // their own. If `isAboutStored` is true, a refusal ends the current account.
    Task<AuthIdentityToken> AwaitAndAccept(Task<AuthStoredIdentity> reply, const char* warning,
                                           bool isAboutStored = false);
    void Accept(const AuthStoredIdentity& reply, const std::stop_token& wanted);
    void CheckSignedIn() const;

    Log log;
    AuthStorage storage;
    std::unique_ptr<IAuthBackend> backend;
    std::chrono::seconds refreshMargin;
    AuthState state = AuthState::None;
    AuthStoredIdentity identity;
    CancelScope account;  // ends when the player leaves the account
    bool isStoredRefused = false;
};

}  // namespace brisklane
