/*
 * Gives account data its rules for comparison, its text for logs and its JSON form. A provider is
 * known by its lower-case id alone, which links, credentials and JSON all use. The texts for logs
 * pass tokens through `MaskToken`, and name a user, token or identity that isn't valid as invalid
 * instead of showing its parts.
 */
#include "backend/identity/AuthRecords.h"

#include <algorithm>
#include <fmt/format.h>
#include <fmt/ranges.h>

#include "engine/core/Records.h"

namespace brisklane {
namespace {

// Shows the first and last characters of a token, so that logs can tell tokens apart without revealing them.
std::string MaskToken(const std::string& token) {
    // Shows at most a quarter at each end, so at least half stays hidden: 5 and 5 of 20
    // characters, 10 and 10 of 100, none of 3.
    const std::size_t shown = std::min<std::size_t>(10, token.size() / 4);
    return fmt::format("\"{}..{}\"", token.substr(0, shown), token.substr(token.size() - shown));
}

AuthProviderCredentials MakeCredentials(const AuthProvider& provider, const std::string& token, const char* ifBlank) {
    // The search finds nothing in an empty text as well as in mere white space. Spaces around a
    // token are neither refused nor removed.
    if (token.find_first_not_of(" \t\r\n") == token.npos) throw ArgumentException(ifBlank);
    return {provider, {{"token", token}}};
}

}  // namespace

// Don't use these constants to initialize static objects in other files, because the order between
// files isn't defined.
const AuthProvider AuthProvider::Facebook("facebook");
const AuthProvider AuthProvider::Gamecenter("gamecenter");
const AuthProvider AuthProvider::Play("play");
const AuthProvider AuthProvider::Apple("apple");
const AuthProvider AuthProvider::Amazon("amazon");
const AuthProvider AuthProvider::GoogleSignIn("google");

AuthProvider::AuthProvider(std::string_view id) : ID(id) {
    // Comparisons rely on this, since they compare ids exactly. Only the letters A to Z change,
    // whatever the locale.
    for (char& letter : ID)
        if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
}

std::string AuthUserLink::ToString() const { return fmt::format("Link(\"{}\",\"{}\")", Provider.ID, ID); }

// The pointer leads into `Links`, so it is valid only until the links change or the user is
// destroyed.
const AuthUserLink* AuthUser::GetProviderLink(const AuthProvider& provider) const {
    const auto link = std::find_if(Links.begin(), Links.end(),
                                   [&provider](const AuthUserLink& link) { return link.Provider == provider; });
    return link == Links.end() ? nullptr : &*link;
}

// The order of the links doesn't matter. Each link is looked up in one direction only, so the
// sizes must match first: otherwise a user with Google would equal one with Google and Apple.
// Expects a provider at most once per user, because `GetProviderLink` returns the first match.
bool AuthUser::operator==(const AuthUser& other) const {
    return ID == other.ID && Links.size() == other.Links.size() &&
           std::all_of(Links.begin(), Links.end(), [&other](const AuthUserLink& link) {
               const AuthUserLink* same = other.GetProviderLink(link.Provider);
               return same && *same == link;
           });
}

std::string AuthUser::ToString() const {
    if (!IsValid()) return "User(invalid)";
    if (Links.empty()) return fmt::format("User(\"{}\")", ID);
    std::vector<std::string> links;
    for (const AuthUserLink& link : Links) links.push_back(link.ToString());
    return fmt::format("User(\"{}\",[{}])", ID, fmt::join(links, ","));
}

std::string AuthRefreshToken::ToString() const {
    return IsValid() ? fmt::format("Refresh({})", MaskToken(Token)) : "Refresh(invalid)";
}

std::string AuthIdentityToken::ToString() const {
    if (!IsValid()) return "Identity(invalid)";
    return fmt::format("Identity({}, {})", MaskToken(Token), DateTime{ExpiresAt, DateTime::Zone::Utc}.ToText());
}

// An identity from `Connect` or `Disconnect` shows as invalid until it has a refresh token.
std::string AuthStoredIdentity::ToString() const {
    return IsValid() ? fmt::format("Stored({},{})", User.ToString(), RefreshToken.ToString()) : "Stored(invalid)";
}

AuthProviderCredentials AuthProviderCredentials::ForFacebook(const std::string& accessToken) {
    return MakeCredentials(AuthProvider::Facebook, accessToken, "Facebook access token must not be empty");
}
AuthProviderCredentials AuthProviderCredentials::ForApple(const std::string& identityToken) {
    return MakeCredentials(AuthProvider::Apple, identityToken, "Apple identity token is empty");
}
AuthProviderCredentials AuthProviderCredentials::ForGoogleSignIn(const std::string& authCode) {
    return MakeCredentials(AuthProvider::GoogleSignIn, authCode, "GoogleSignIn authcode is empty");
}

}  // namespace brisklane

using namespace brisklane;

Value JsonConverter<AuthProvider>::Write(const AuthProvider& provider) { return provider.ID; }

// Null gives the same "invalid" provider that `AuthBackend` uses for a link without a type. Any
// other value that isn't a string is an error.
AuthProvider JsonConverter<AuthProvider>::Read(const Value& value) {
    if (value.IsNone()) return AuthProvider("invalid");
    if (const auto* id = value.As<std::string>()) return AuthProvider(*id);
    throw JsonError("expected the name of a provider");
}

RECORD_JSON(AuthStoredIdentity)
RECORD_JSON(std::vector<AuthStoredIdentity>)
