// What the account consists of. Tokens print themselves masked.
#pragma once

#include <boost/describe/class.hpp>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Json.h"

namespace brisklane {

using namespace engine;

// A sign-in provider, by its id in lower case.
struct AuthProvider {
    std::string ID;

    AuthProvider() = default;
    explicit AuthProvider(std::string_view id);

    static const AuthProvider Facebook, Gamecenter, Play, Apple, Amazon, GoogleSignIn;

    bool operator==(const AuthProvider&) const = default;
    std::string ToString() const { return "Provider(" + ID + ")"; }
};

struct AuthUserLink {
    AuthProvider Provider;
    std::string ID;  // of the player, at the provider

    static constexpr JsonKey jsonKeys[] = {{"Provider", "provider"}, {"ID", "id"}};
    bool operator==(const AuthUserLink&) const = default;
    std::string ToString() const;
};
BOOST_DESCRIBE_STRUCT(AuthUserLink, (), (Provider, ID))

struct AuthUser {
    std::string ID;
    std::optional<std::string> Name;
    std::optional<std::string> ProfilePictureUrl;
    std::vector<AuthUserLink> Links;

    bool IsValid() const { return !ID.empty(); }
    bool IsAnonymous() const { return Links.empty(); }
    const AuthUserLink* GetProviderLink(const AuthProvider& provider) const;
    bool HasProvider(const AuthProvider& provider) const { return GetProviderLink(provider) != nullptr; }

    static constexpr JsonKey jsonKeys[] = {
        {"ID", "id"}, {"Name", "name"}, {"ProfilePictureUrl", "picture"}, {"Links", "links"}};
    // The same account with the same links, whatever the name and the picture.
    bool operator==(const AuthUser& other) const;
    std::string ToString() const;
};
BOOST_DESCRIBE_STRUCT(AuthUser, (), (ID, Name, ProfilePictureUrl, Links))

// Buys new identity tokens; lives long.
struct AuthRefreshToken {
    std::string Token;

    bool IsValid() const { return !Token.empty(); }
    static constexpr JsonKey jsonKeys[] = {{"Token", "token"}};
    bool operator==(const AuthRefreshToken&) const = default;
    std::string ToString() const;
};
BOOST_DESCRIBE_STRUCT(AuthRefreshToken, (), (Token))

// Goes along with every request to the backend; lives for a short time.
struct AuthIdentityToken {
    std::string Token;
    // By this device's clock.
    Moment ExpiresAt = std::chrono::sys_days(std::chrono::year(1) / 1 / 1);

    bool IsValid() const { return !Token.empty(); }
    bool IsValidAndNotExpiredAt(Moment utcNow) const { return IsValid() && ExpiresAt >= utcNow; }
    static constexpr JsonKey jsonKeys[] = {{"Token", "token"}, {"ExpiresAt", "expiresAt"}};
    bool operator==(const AuthIdentityToken&) const = default;
    std::string ToString() const;
};
BOOST_DESCRIBE_STRUCT(AuthIdentityToken, (), (Token, ExpiresAt))

// All that an account is; the device keeps it between runs.
struct AuthStoredIdentity {
    AuthUser User;
    AuthRefreshToken RefreshToken;
    AuthIdentityToken IdentityToken;

    bool IsValid() const { return User.IsValid() && RefreshToken.IsValid(); }
    static constexpr JsonKey jsonKeys[] = {
        {"User", "user"}, {"RefreshToken", "refreshToken"}, {"IdentityToken", "identityToken"}};
    bool operator==(const AuthStoredIdentity&) const = default;
    std::string ToString() const;
};
BOOST_DESCRIBE_STRUCT(AuthStoredIdentity, (), (User, RefreshToken, IdentityToken))

// What the player's sign-in at a provider is worth to the backend.
struct AuthProviderCredentials {
    AuthProvider Provider;
    Value::Map Parameters;  // as the backend wants them of this provider

    // Throw ArgumentException for a blank text.
    static AuthProviderCredentials ForFacebook(const std::string& accessToken);
    static AuthProviderCredentials ForApple(const std::string& identityToken);
    static AuthProviderCredentials ForGoogleSignIn(const std::string& authCode);
};

enum class AuthState { None, Loaded, Verified };

}  // namespace brisklane
