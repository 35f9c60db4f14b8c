// What the account consists of. Tokens print themselves masked.
#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Clock.h"

namespace brisklane {

using namespace engine;

// A sign-in provider, by its id in lower case.
struct AuthProvider {
    std::string ID;

    AuthProvider() = default;
    AuthProvider(std::string_view id);
    AuthProvider(const char* id) : AuthProvider(std::string_view(id)) {}

    static const AuthProvider Invalid, Facebook, Gamecenter, Play, Apple, Amazon, GoogleSignIn;

    bool operator==(const AuthProvider&) const = default;
    std::string ToString() const { return "Provider(" + ID + ")"; }
};

struct AuthUserLink {
    AuthProvider Provider;
    std::string ID;  // of the player, at the provider

    bool operator==(const AuthUserLink&) const = default;
    std::string ToString() const;
};

struct AuthUser {
    std::string ID;
    std::optional<std::string> Name;
    std::optional<std::string> ProfilePictureUrl;
    std::vector<AuthUserLink> Links;

    bool IsValid() const { return !ID.empty(); }
    // A guest.
    bool IsAnonymous() const { return Links.empty(); }
    const AuthUserLink* GetProviderLink(const AuthProvider& provider) const;
    bool HasProvider(const AuthProvider& provider) const { return GetProviderLink(provider) != nullptr; }

    // The same account with the same links, whatever the name and the picture.
    bool operator==(const AuthUser& other) const;
    std::string ToString() const;
};

// Buys new identity tokens; lives long.
struct AuthRefreshToken {
    std::string Token;

    bool IsValid() const { return !Token.empty(); }
    bool operator==(const AuthRefreshToken&) const = default;
    std::string ToString() const;
};

// Goes along with every request to the backend; lives for a short time.
struct AuthIdentityToken {
    std::string Token;
    // By this device's clock.
    Moment ExpiresAt = std::chrono::sys_days(std::chrono::year(1) / 1 / 1);

    bool IsValid() const { return !Token.empty(); }
    bool IsValidAndNotExpiredAt(Moment utcNow) const { return IsValid() && ExpiresAt >= utcNow; }
    bool operator==(const AuthIdentityToken&) const = default;
    std::string ToString() const;
};

// What the device keeps of the account between runs.
struct AuthStoredIdentity {
    AuthUser User;
    AuthRefreshToken RefreshToken;
    AuthIdentityToken IdentityToken;

    bool IsValid() const { return User.IsValid() && RefreshToken.IsValid(); }
    bool operator==(const AuthStoredIdentity&) const = default;
    std::string ToString() const;
};

BOOST_DEFINE_ENUM_CLASS(AuthState, None, Loaded, Verified)

}  // namespace brisklane
