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
    // A token that is good for now; in a later turn of the main thread.
    virtual Task<AuthIdentityToken> ProvideIdentityToken(std::stop_token stop = {}) = 0;
    virtual Task<AuthIdentityToken> RefreshIdentityToken(std::stop_token stop = {}) = 0;
};

// Holds the player's account, and keeps it on the device whenever the backend has confirmed it. An answer that comes
// when the account has been left changes nothing: it fails with an IdentityNotAvailableException. Main thread.
class DefaultAuthService : public IAuthIdentityTokenProvider, public std::enable_shared_from_this<DefaultAuthService> {
public:
    // Throws ArgumentException for options that make no sense.
    DefaultAuthService(Log log, const AuthServiceOptions& options);

    AuthState State() const { return state; }
    // For the log, without the secret parts.
    std::string ToString() const;
    const AuthUser& User() const { return identity.User; }
    const AuthStoredIdentity& Identity() const { return identity; }
    // The token that is held, good or not.
    const AuthIdentityToken& Token() const { return identity.IdentityToken; }
    // The backend has confirmed the account, anew or with other links or tokens.
    Event<const AuthUser&, const AuthIdentityToken&> OnIdentityVerified;

    // The account of the last run, confirmed by the backend; fails with an IdentityNotAvailableException when there is
    // none. A refused one is dropped, but the device keeps it for `FindRefused`.
    Task<AuthIdentityToken> LoadAndRefresh(std::stop_token stop = {});
    // The backend knows the account on the device no longer.
    bool IsStoredRefused() const { return isStoredRefused; }
    // Takes the account of the last run without asking the backend.
    void Load();
    // Nobody is signed in any more. The device keeps the account.
    void Unload();
    // The device forgets it as well.
    void Delete();

    // An account that was refused before, and that the backend knows again; empty if there is none. While an account is
    // held, only those that were refused before it count, so that no two accounts take turns. Throws `NetworkException`
    // if the backend doesn't answer.
    Task<std::optional<AuthStoredIdentity>> FindRefused(std::stop_token stop = {});
    // Replaces the held account with the result of `FindRefused`.
    void ReturnTo(const AuthStoredIdentity& refused);
    void ForgetRefused() { storage.ForgetRefused(); }

    // For a player who is about to leave the account: answers that are still to come change nothing any more.
    void Leave();

    // A new guest. These two need that nobody is signed in.
    Task<AuthIdentityToken> Register(std::stop_token stop = {});
    Task<AuthIdentityToken> LoginWithProvider(const AuthProviderCredentials& credentials, std::stop_token stop = {});
    Task<AuthIdentityToken> ConnectProvider(const AuthProviderCredentials& credentials, std::stop_token stop = {});
    Task<AuthIdentityToken> DisconnectProvider(const AuthProvider& provider, std::stop_token stop = {});

    Task<AuthIdentityToken> ProvideIdentityToken(std::stop_token stop = {}) override;
    Task<AuthIdentityToken> RefreshIdentityToken(std::stop_token stop = {}) override;

private:
    using Question = std::function<Task<AuthStoredIdentity>(const AuthIdentityToken& token)>;
    Task<AuthStoredIdentity> NewGuest(std::stop_token stop);
    Task<AuthIdentityToken> Renew(const AuthRefreshToken& token, std::stop_token stop);
    Task<AuthIdentityToken> ChangeLinks(Question ask, const char* warning, std::stop_token stop);
    // Waits for the answer and makes it the player's account. The warning is for failures without one of their own. If
    // the request was about the stored account, a refusal ends that.
    Task<AuthIdentityToken> TakeOver(Task<AuthStoredIdentity> answer, const char* warning, bool isAboutStored = false);
    void Accept(const AuthStoredIdentity& answer, const std::stop_token& wanted);
    void CheckSignedIn() const;
    void CheckSignedOut(const char* operation) const;

    Log log;
    AuthStorage storage;
    std::unique_ptr<IAuthBackend> backend;
    std::chrono::seconds refreshMargin;
    AuthState state = AuthState::None;
    AuthStoredIdentity identity;
    CancelScope account;  // until it is left
    bool isStoredRefused = false;
};

}  // namespace brisklane
