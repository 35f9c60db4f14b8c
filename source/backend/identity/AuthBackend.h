#pragma once

#include <memory>
#include <optional>
#include <stop_token>

#include "backend/identity/AuthRecords.h"
#include "foundation/network/HttpRequester.h"

namespace brisklane {

// The account's part of the game's backend. What goes wrong fails with an AuthException or a NetworkException.
class AuthBackend {
public:
    AuthBackend(std::shared_ptr<IHttpRequester> requester, std::string baseURI)
        : requester(std::move(requester)), baseURI(std::move(baseURI)) {}

    // A new guest.
    Task<AuthIdentity> Register(std::stop_token stop);
    // Those who ask while the same token is being refreshed share its answer.
    Task<AuthIdentity> Refresh(const AuthRefreshToken& token, std::stop_token stop);
    // The account that the provider's one belongs to.
    Task<AuthIdentity> Login(const AuthProviderCredentials& credentials);
    // These two answer without a refresh token: the old one stays good.
    Task<AuthIdentity> Connect(const AuthIdentityToken& token, const AuthProviderCredentials& credentials);
    Task<AuthIdentity> Disconnect(const AuthIdentityToken& token, const AuthProvider& provider);

private:
    HttpRequest Post(const std::string& operation) const;

    std::shared_ptr<IHttpRequester> requester;
    std::string baseURI;
    std::optional<Task<AuthIdentity>> refresh;
    AuthRefreshToken refreshed;
};

}  // namespace brisklane
