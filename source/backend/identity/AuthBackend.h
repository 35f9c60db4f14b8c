#pragma once

#include <optional>
#include <stop_token>

#include "backend/identity/AuthRecords.h"
#include "backend/identity/AuthServiceOptions.h"

namespace brisklane {

// The account requests to the backend. Failures throw an AuthException or a NetworkException.
class IAuthBackend {
public:
    virtual ~IAuthBackend() = default;

    // Creates a guest. If there is no reply, call it again with the same id to get the same guest.
    virtual Task<AuthStoredIdentity> Register(const std::string& messageId, std::stop_token stop) = 0;
    virtual Task<AuthStoredIdentity> Refresh(const AuthRefreshToken& token, std::stop_token stop) = 0;
    // Like `Refresh`, but sends a single request, so don't rely on a refusal.
    virtual Task<AuthStoredIdentity> TryRefresh(const AuthRefreshToken& token, std::stop_token stop) = 0;
    // Signs in to the account that is linked to the provider's account.
    virtual Task<AuthStoredIdentity> Login(const AuthProviderCredentials& credentials, std::stop_token stop) = 0;
    // Like `Disconnect`, returns no refresh token: the old one stays valid.
    virtual Task<AuthStoredIdentity> Connect(const AuthIdentityToken& token, const AuthProviderCredentials& credentials,
                                             std::stop_token stop) = 0;
    virtual Task<AuthStoredIdentity> Disconnect(const AuthIdentityToken& token, const AuthProvider& provider,
                                                std::stop_token stop) = 0;
};

class AuthBackend : public IAuthBackend {
public:
    AuthBackend(Log log, AuthServiceOptions::HttpBackend options);

    Task<AuthStoredIdentity> Register(const std::string& messageId, std::stop_token stop) override;
    // Simultaneous calls with the same token share one request.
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

    AuthServiceOptions::HttpBackend options;
    std::optional<Task<AuthStoredIdentity>> refresh;
    AuthRefreshToken refreshed;
};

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
