// The data of an account. `ToString` masks tokens.
#pragma once

#include <boost/describe/class.hpp>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/DateTime.h"

namespace brisklane {

using namespace engine;

// A sign-in provider. Its id is in lower case.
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
    std::string ID;  // the player's id at the provider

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
    std::optional<bool> IsGuest;  // true if no sign-in leads to the account. No value if the backend doesn't say it

    bool IsValid() const { return !ID.empty(); }
    bool IsAnonymous() const { return Links.empty(); }
    const AuthUserLink* GetProviderLink(const AuthProvider& provider) const;
    bool HasProvider(const AuthProvider& provider) const { return GetProviderLink(provider) != nullptr; }

    static constexpr JsonKey jsonKeys[] = {
        {"ID", "id"}, {"Name", "name"}, {"ProfilePictureUrl", "picture"}, {"Links", "links"}, {"IsGuest", "isGuest"}};
    // True for the same account with the same links. Ignores everything else.
    bool operator==(const AuthUser& other) const;
    std::string ToString() const;
};
BOOST_DESCRIBE_STRUCT(AuthUser, (), (ID, Name, ProfilePictureUrl, Links, IsGuest))

// A long-lived token, which is needed to get new identity tokens.
struct AuthRefreshToken {
    std::string Token;

    bool IsValid() const { return !Token.empty(); }
    static constexpr JsonKey jsonKeys[] = {{"Token", "token"}};
    bool operator==(const AuthRefreshToken&) const = default;
    std::string ToString() const;
};
BOOST_DESCRIBE_STRUCT(AuthRefreshToken, (), (Token))

// A short-lived token, which is sent with every request to the backend.
struct AuthIdentityToken {
    std::string Token;
    // In the device's time.
    UtcTime ExpiresAt = std::chrono::sys_days(std::chrono::year(1) / 1 / 1);

    bool IsValid() const { return !Token.empty(); }
    bool IsValidAndNotExpiredAt(UtcTime utcNow) const { return IsValid() && ExpiresAt >= utcNow; }
    static constexpr JsonKey jsonKeys[] = {{"Token", "token"}, {"ExpiresAt", "expiresAt"}};
    bool operator==(const AuthIdentityToken&) const = default;
    std::string ToString() const;
};
BOOST_DESCRIBE_STRUCT(AuthIdentityToken, (), (Token, ExpiresAt))

struct AuthStoredIdentity {
    AuthUser User;
    AuthRefreshToken RefreshToken;
    AuthIdentityToken IdentityToken;
    std::string SignInClient = {};  // see `QuvoBackendService`. Not stored in the file of the account

    bool IsValid() const { return User.IsValid() && RefreshToken.IsValid(); }
    static constexpr JsonKey jsonKeys[] = {
        {"User", "user"}, {"RefreshToken", "refreshToken"}, {"IdentityToken", "identityToken"}};
    bool operator==(const AuthStoredIdentity&) const = default;
    std::string ToString() const;
};
BOOST_DESCRIBE_STRUCT(AuthStoredIdentity, (), (User, RefreshToken, IdentityToken))

// The result of a provider's sign-in, as the backend needs it.
struct AuthProviderCredentials {
    AuthProvider Provider;
    Value::Map Parameters;  // the JSON that the backend expects for this provider

    // The `For…` functions throw ArgumentException for a blank text.
    static AuthProviderCredentials ForFacebook(const std::string& accessToken);
    static AuthProviderCredentials ForApple(const std::string& identityToken);
    static AuthProviderCredentials ForGoogleSignIn(const std::string& authCode);
};

enum class AuthState { None, Loaded, Verified };

}  // namespace brisklane

template <>
struct engine::JsonConverter<brisklane::AuthProvider> {
    static Value Write(const brisklane::AuthProvider& provider);
    static brisklane::AuthProvider Read(const Value& value);
};
