#pragma once

#include <optional>
#include <stop_token>

#include "backend/identity/AuthRecords.h"
#include "backend/identity/AuthServiceOptions.h"

namespace brisklane {

// The account's part of the game's backend. What goes wrong fails with an AuthException or a NetworkException.
class IAuthBackend {
public:
    virtual ~IAuthBackend() = default;

    // A new guest. Whoever lost the answer asks again with the same id, and gets the same guest.
    virtual Task<AuthStoredIdentity> Register(const std::string& messageId, std::stop_token stop) = 0;
    virtual Task<AuthStoredIdentity> Refresh(const AuthRefreshToken& token, std::stop_token stop) = 0;
    // Like `Refresh`, but with a single request: only a success is certain.
    virtual Task<AuthStoredIdentity> TryRefresh(const AuthRefreshToken& token, std::stop_token stop) = 0;
    // The account that is linked with the provider's one.
    virtual Task<AuthStoredIdentity> Login(const AuthProviderCredentials& credentials, std::stop_token stop) = 0;
    // These two answer without a refresh token: the old one stays good.
    virtual Task<AuthStoredIdentity> Connect(const AuthIdentityToken& token, const AuthProviderCredentials& credentials,
                                             std::stop_token stop) = 0;
    virtual Task<AuthStoredIdentity> Disconnect(const AuthIdentityToken& token, const AuthProvider& provider,
                                                std::stop_token stop) = 0;
};

class AuthBackend : public IAuthBackend {
public:
    AuthBackend(Log log, AuthServiceOptions::HttpBackend place);

    Task<AuthStoredIdentity> Register(const std::string& messageId, std::stop_token stop) override;
    // Those who ask while the same token is being refreshed share its answer.
    Task<AuthStoredIdentity> Refresh(const AuthRefreshToken& token, std::stop_token stop) override;
    Task<AuthStoredIdentity> TryRefresh(const AuthRefreshToken& token, std::stop_token stop) override;
    Task<AuthStoredIdentity> Login(const AuthProviderCredentials& credentials, std::stop_token stop) override;
    Task<AuthStoredIdentity> Connect(const AuthIdentityToken& token, const AuthProviderCredentials& credentials,
                                     std::stop_token stop) override;
    Task<AuthStoredIdentity> Disconnect(const AuthIdentityToken& token, const AuthProvider& provider,
                                        std::stop_token stop) override;

private:
    HttpRequest Post(const std::string& operation) const;
    HttpRequest RefreshWith(const std::string& token) const;

    AuthServiceOptions::HttpBackend place;
    std::optional<Task<AuthStoredIdentity>> refresh;
    AuthRefreshToken refreshed;
};

// Refuses everything with an InvalidOperationException.
class NullBackend : public IAuthBackend {
public:
    Task<AuthStoredIdentity> Register(const std::string&, std::stop_token) override { Refuse("Register"); }
    Task<AuthStoredIdentity> Refresh(const AuthRefreshToken&, std::stop_token) override { Refuse("Refresh"); }
    Task<AuthStoredIdentity> TryRefresh(const AuthRefreshToken&, std::stop_token) override { Refuse("TryRefresh"); }
    Task<AuthStoredIdentity> Login(const AuthProviderCredentials&, std::stop_token) override { Refuse("Login"); }
    Task<AuthStoredIdentity> Connect(const AuthIdentityToken&, const AuthProviderCredentials&,
                                     std::stop_token) override {
        Refuse("Connect");
    }
    Task<AuthStoredIdentity> Disconnect(const AuthIdentityToken&, const AuthProvider&, std::stop_token) override {
        Refuse("Disconnect");
    }

private:
    [[noreturn]] static void Refuse(const char* operation) {
        throw InvalidOperationException(std::string("NullBackend does not provide ") + operation);
    }
};

}  // namespace brisklane
