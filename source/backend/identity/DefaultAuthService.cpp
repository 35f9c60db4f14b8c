/*
 * Holds the current account in memory, has the backend confirm it and copies it to the device.
 * Requests that change the current account go through `AwaitAndAccept`, which hands the reply to
 * `Accept`. That one updates the memory, raises the event and writes the file, in this order.
 * `Leave` ends the cancel scope, so that a reply requested for an earlier account is rejected.
 * `FindRefused`, `LoginWithProvider` and `RenewOther` only return accounts, and `Enter` makes one
 * of them current.
 */
#include "backend/identity/DefaultAuthService.h"

#include <fmt/core.h>

#include "backend/identity/AuthErrors.h"

namespace brisklane {
namespace {

std::unique_ptr<IAuthBackend> MakeBackend(const Log& log, const AuthServiceOptions& options) {
    if (options.Backend) return std::make_unique<AuthBackend>(log, *options.Backend);
    return std::make_unique<NullBackend>();
}

struct Refusal {
    const char* warning;  // `nullptr` if the player sees the error anyway
    bool endsAccount = false;
};

// Call it inside a catch block.
Refusal ClassifyError(const char* otherwise) {
    // Rethrows the error that is being handled to sort it by its type. Without such an error, this
    // would end the program. The first matching handler wins, so a handler for a base class has to
    // stay below those for its derived classes.
    try {
        throw;
    } catch (const InvalidRefreshTokenException&) {
        return {"Backend reported our stored refresh token to be invalid", true};
    } catch (const InvalidUserException&) {
        return {"Backend reported our stored refresh token to be associated with an invalid user", true};
    } catch (const InvalidIdentityTokenException&) {
        return {"Backend reported our identity token invalid"};
    } catch (const ProviderNotLinkedException&) {
        return {"Backend reported that the user was not linked"};
    } catch (const ProviderException&) {
        return {nullptr};
    } catch (...) {
        return {otherwise};
    }
}

}  // namespace

DefaultAuthService::DefaultAuthService(Log newLog, const AuthServiceOptions& options)
    : log(std::move(newLog)),
      storage(log, options),
      backend(MakeBackend(log, options)),
      refreshMargin(options.RefreshIdentityMargin) {
    if (refreshMargin <= std::chrono::seconds(0))
        throw ArgumentException(
            "Invalid RefreshIdentityMargin in DefaultAuthServiceBuilder, please specificy a non zero or negative "
            "value");
}

void DefaultAuthService::Accept(const AuthStoredIdentity& reply, const std::stop_token& wanted) {
    // `Leave` empties the identity, so there is no id to compare after it. While somebody is
    // signed in, a reply with another user id is turned down before anything has changed.
    const bool isOtherAccount = identity.User.IsValid() && identity.User.ID != reply.User.ID;
    if (wanted.stop_requested() || isOtherAccount)
        throw IdentityNotAvailableException("The player left the account before the backend replied");
    // Keep the current refresh token after linking a provider, because the reply contains none.
    const AuthRefreshToken oldToken = identity.RefreshToken;
    state = AuthState::Verified;
    identity = reply;
    if (!identity.RefreshToken.IsValid()) identity.RefreshToken = oldToken;
    OnIdentityVerified(identity.User, identity.IdentityToken);
    isStoredRefused = false;
    storage.StoreIdentity(identity);
}

Task<AuthIdentityToken> DefaultAuthService::AwaitAndAccept(Task<AuthStoredIdentity> reply, const char* warning,
                                                           bool isAboutStored) {
    const auto self = shared_from_this();
    // Take the token before waiting. After `Leave`, `StopToken` returns one for the next account,
    // which wouldn't show that the player has left this one.
    const std::stop_token wanted = account.StopToken();
    try {
        AuthStoredIdentity newIdentity = co_await reply;
        // After "Disconnect", the player may have signed in again on another device. This one stays disconnected.
        const AuthUser known = storage.FetchIdentity().User;
        // This is only for renewals. Replies to `ConnectProvider` have to keep their links, even
        // if the stored account has none yet.
        if (isAboutStored && known.IsValid() && known.IsAnonymous()) newIdentity.User.Links.clear();
        Accept(newIdentity, wanted);
        co_return newIdentity.IdentityToken;
    } catch (const std::exception& error) {
        const Refusal refusal = ClassifyError(warning);
        if (refusal.warning) {
            log.Warning(refusal.warning);
            log.Warning(std::string("-- message: ") + error.what());
        }
        // A late refusal mustn't sign out the account that the player has changed to. The refused
        // account is read from the device, because `LoadAndRefresh` can run while `identity` is
        // still empty. Its file stays, and the flag makes `NewGuest` check whether the refusal can
        // be believed.
        if (isAboutStored && refusal.endsAccount && !wanted.stop_requested()) {
            storage.StoreRefused(storage.FetchIdentity());
            Leave();
            isStoredRefused = true;
        }
        throw;
    }
}

void DefaultAuthService::CheckSignedIn() const {
    if (state == AuthState::None)
        throw IdentityNotAvailableException("No identity available, please load or register first");
}

void DefaultAuthService::Leave() {
    account.End();
    state = AuthState::None;
    identity = {};
}

void DefaultAuthService::Load() {
    if (state != AuthState::None) throw IdentityAlreadyLoadedException("Identity is already loaded");
    const AuthStoredIdentity stored = storage.FetchIdentity();
    log.Info(stored.ToString());
    if (!stored.RefreshToken.IsValid() && !stored.User.IsValid())
        throw IdentityNotAvailableException("Failed to load stored identity, please register");
    state = AuthState::Loaded;
    identity = stored;
}

void DefaultAuthService::Unload() {
    if (state == AuthState::None) throw IdentityNotAvailableException("No identity loaded");
    Leave();
}

void DefaultAuthService::Delete() {
    Leave();
    isStoredRefused = false;
    storage.Clear();
}

std::string DefaultAuthService::ToString() const {
    if (state == AuthState::None) return "None";
    return fmt::format("{}({}, {}, {})", state == AuthState::Loaded ? "Loaded" : "Verified", identity.User.ToString(),
                       identity.RefreshToken.ToString(), identity.IdentityToken.ToString());
}

Task<AuthIdentityToken> DefaultAuthService::LoadAndRefresh(std::stop_token stop) {
    if (state == AuthState::Verified) throw IdentityAlreadyLoadedException("A verified identity is already loaded");
    AuthRefreshToken token = identity.RefreshToken;
    // Nobody needs to be loaded for this. Only the token is taken from the device, so the state
    // stays `None` until the backend has confirmed the account.
    if (!token.IsValid()) token = storage.FetchIdentity().RefreshToken;
    if (!token.IsValid())
        throw IdentityNotAvailableException(
            "Unable to load identity from storage, no previous authentication exists. Please register instead.");
    isStoredRefused = false;
    return Renew(token, std::move(stop));
}

Task<AuthIdentityToken> DefaultAuthService::Renew(const AuthRefreshToken& token, std::stop_token stop) {
    return AwaitAndAccept(backend->Refresh(token, std::move(stop)), "Error while refreshing identity", true);
}

Task<AuthIdentityToken> DefaultAuthService::RefreshIdentityToken(std::stop_token stop) {
    CheckSignedIn();
    return Renew(identity.RefreshToken, std::move(stop));
}

Task<AuthIdentityToken> DefaultAuthService::ProvideIdentityToken(std::stop_token stop) {
    const auto self = shared_from_this();
    CheckSignedIn();
    // With a margin of 60 seconds, a token that expires in 45 seconds is renewed, and one that
    // expires in 90 seconds is returned.
    if (!identity.IdentityToken.IsValidAndNotExpiredAt(Clock::UtcNow() + refreshMargin))
        co_return AWAIT(RefreshIdentityToken(std::move(stop)));
    AWAIT(Yield());
    // The player may have left during the yield, which has emptied the token.
    CheckSignedIn();
    co_return identity.IdentityToken;
}

Task<std::optional<AuthStoredIdentity>> DefaultAuthService::FindRefused(std::stop_token stop) {
    const auto self = shared_from_this();
    const AuthRefreshToken current = storage.FetchIdentity().RefreshToken;
    for (const AuthStoredIdentity& refused : storage.FetchRefused()) {
        // If A, B and C were refused in this order and the player is signed in to B, only A is
        // tried. If nobody is signed in and B is on the device, both A and C can be tried.
        if (refused.RefreshToken == current) {
            if (state == AuthState::None) continue;  // it has just been refused
            break;
        }
        try {
            // The first account that the backend accepts ends the search. So does an error other
            // than an AuthException, because it says nothing about the account.
            co_return AWAIT(backend->TryRefresh(refused.RefreshToken, stop));
        } catch (const AuthException&) {  // the backend still doesn't know it
        }
    }
    co_return std::nullopt;
}

// `Leave` comes first, because `Accept` turns down a different user id while somebody is signed
// in. The stop token has to be taken after it, or it would already be stopped. Don't pass
// `Identity()` itself, because `Leave` empties it.
void DefaultAuthService::Enter(const AuthStoredIdentity& other) {
    Leave();
    Accept(other, account.StopToken());
}

Task<AuthIdentityToken> DefaultAuthService::Register(std::stop_token stop) {
    if (state != AuthState::None)
        throw IdentityAlreadyLoadedException(
            "Unable to register while an identity is loaded, please clear or delete first");
    return AwaitAndAccept(NewGuest(std::move(stop)), "Error while registering new user");
}

// Creates a guest. If the backend has refused the stored account, this also renews the guest's token. If that fails,
// too, the refusal says nothing about the stored account.
Task<AuthStoredIdentity> DefaultAuthService::NewGuest(std::stop_token stop) {
    const AuthStoredIdentity guest = AWAIT(backend->Register(storage.RegistrationId(), stop));
    if (!isStoredRefused) co_return guest;
    co_return AWAIT(backend->Refresh(guest.RefreshToken, std::move(stop)));
}

Task<AuthStoredIdentity> DefaultAuthService::LoginWithProvider(const AuthProviderCredentials& credentials,
                                                               std::stop_token stop) {
    const auto self = shared_from_this();
    co_return AWAIT(backend->Login(credentials, std::move(stop)));
}

Task<AuthStoredIdentity> DefaultAuthService::RenewOther(AuthStoredIdentity other) {
    // Uses the same margin as `ProvideIdentityToken`. The renewed account isn't stored here, and
    // the empty stop token means that the request can't be cancelled.
    if (other.IdentityToken.IsValidAndNotExpiredAt(Clock::UtcNow() + refreshMargin)) co_return other;
    const auto self = shared_from_this();
    co_return AWAIT(backend->Refresh(other.RefreshToken, {}));
}

Task<AuthIdentityToken> DefaultAuthService::ConnectProvider(const AuthProviderCredentials& credentials,
                                                            std::stop_token stop) {
    // The function keeps copies, because it runs after `ChangeLinks` has waited for a token, when
    // the caller's credentials may be gone.
    return ChangeLinks(
        [this, credentials = credentials, stop](const auto& token) mutable {
            // Somebody else may use this device now, even if the account is linked on other ones.
            if (identity.User.IsAnonymous()) credentials.Parameters.Set("isFirst", true);
            // Store a guest's first link before it is sent, because the reply may be lost. The next one corrects it.
            if (identity.User.IsGuest.value_or(false)) {
                // Only the file changes early. `identity` still describes a guest until `Accept`
                // gets the reply, so an error leaves the account in memory as it was.
                AuthStoredIdentity linked = identity;
                linked.User.Links = {{credentials.Provider, ""}};
                linked.User.IsGuest = false;
                storage.StoreIdentity(linked);
            }
            return backend->Connect(token, credentials, stop);
        },
        "Error while connecting provider", stop);
}

Task<AuthIdentityToken> DefaultAuthService::DisconnectProvider(const AuthProvider& provider, std::stop_token stop) {
    return ChangeLinks([this, provider, stop](const auto& token) { return backend->Disconnect(token, provider, stop); },
                       "Error while disconnecting provider", stop);
}

Task<AuthIdentityToken> DefaultAuthService::ChangeLinks(LinkRequest send, const char* warning, std::stop_token stop) {
    const auto self = shared_from_this();
    // If the token has to be renewed and this fails, the error goes to the caller and no link
    // request is sent.
    const AuthIdentityToken token = AWAIT(ProvideIdentityToken(std::move(stop)));
    // `isAboutStored` stays false, so an error about the links doesn't sign the player out.
    co_return AWAIT(AwaitAndAccept(send(token), warning));
}

}  // namespace brisklane
