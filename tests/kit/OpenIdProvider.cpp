/*
 * Plays the sign-in service for tests: signing in stores a grant under a new code, and a game
 * server's token request turns that code into an ID token. SignIn fills `grants` from the test,
 * also for SignInAt and MakeToken, while Exchange looks codes up there for the HTTP server, so
 * both take `lock`. The exchange must repeat the redirect address of the sign-in and prove its
 * challenge.
 */
#include "tests/kit/OpenIdProvider.h"

#include <algorithm>
#include <chrono>
#include <openssl/evp.h>

#include "engine/core/Digest.h"
#include "engine/core/Json.h"
#include "engine/data/Files.h"
#include "foundation/network/UriExtensions.h"

namespace kit {

using namespace engine;

namespace {

constexpr const char* secret = "the secret of the game";

// A missing key gives the same empty text as an empty value. Unescaping comes last, so an escaped
// `&` doesn't end the value.
std::string Get(const std::string& address, const std::string& key) {
    using brisklane::UriExtensions;
    return UriExtensions::UnescapeDataString(UriExtensions::QueryValue(address, key).value_or(""));
}

std::string ToUrlBase64(const std::string& text) {
    // EVP_EncodeBlock writes four characters for each started group of three bytes, then a null.
    // Four bytes need a buffer of 9; the call returns 8, and cutting the two `=` leaves 6.
    std::string encoded(4 * ((text.size() + 2) / 3) + 1, '\0');
    encoded.resize(static_cast<std::size_t>(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(encoded.data()),
                                                            reinterpret_cast<const unsigned char*>(text.data()),
                                                            static_cast<int>(text.size()))));
    std::ranges::replace(encoded, '+', '-');
    std::ranges::replace(encoded, '/', '_');
    return encoded.substr(0, encoded.find('='));
}

}  // namespace

// `server` is declared last in the class, so the grants and their lock exist before it and outlive
// it. The `?` lets Get read the form body like the query of an address.
OpenIdProvider::OpenIdProvider(LocalServer::Protocol protocol)
    : server([this](const LocalServer::Request& request) { return Exchange("?" + request.Body); }, protocol) {}

void OpenIdProvider::WriteSettings(const std::filesystem::path& folder, const std::string& address) const {
    const Value::Map settings{{"client", "the game"},
                              {"secret", secret},
                              {"server", address},
                              {"issuer", Issuer()},
                              {"tokens", server.Address() + "/token"}};
    ReplaceFile(folder / "sign-in.json", WriteJson(settings));
}

std::string OpenIdProvider::SignIn(const std::string& user, Request request) {
    const std::lock_guard guard(lock);
    // Used grants stay in the map, so its size gives a new number until ForgetCodes empties it.
    const std::string code = "code/" + std::to_string(grants.size()) + std::string(6000, '-');  // some are as long
    grants[code] = {user, std::move(request)};
    return code;
}

std::string OpenIdProvider::SignInAt(const std::string& address, const std::string& user) {
    const std::string back = Get(address, "redirect_uri");
    const std::string code =
        SignIn(user, {back, Get(address, "code_challenge"), Get(address, "nonce"), Get(address, "client_id")});
    return back + "/?code=" + brisklane::UriExtensions::EscapeDataString(code) + "&state=" + Get(address, "state");
}

std::string OpenIdProvider::MakeToken(const std::string& user, const std::string& address) {
    // Exchange hashes the verifier once before comparing, so the inner hash is the verifier that
    // fits this challenge.
    const std::string proof = Sha256UrlText(Sha256UrlText(address + " secret"));
    return "8000 secret " + SignIn(user, {"http://127.0.0.1:8000", proof, proof});
}

void OpenIdProvider::ForgetCodes() {
    const std::lock_guard guard(lock);
    grants.clear();
}

LocalServer::Response OpenIdProvider::Exchange(const std::string& form) {
    if (failure) return *failure;
    if (Get(form, "client_id") != "the game" || Get(form, "client_secret") != secret)
        return {.Status = 401, .Body = R"({"error":"invalid_client"})"};
    const std::lock_guard guard(lock);
    const auto found = grants.find(Get(form, "code"));
    const LocalServer::Response refusal{.Status = 400, .Body = R"({"error":"invalid_grant"})"};
    if (found == grants.end()) return refusal;
    const auto& [user, request] = found->second;
    if (request.client != "the game" || request.redirect != Get(form, "redirect_uri") ||
        request.challenge != Sha256UrlText(Get(form, "code_verifier")))
        return refusal;
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    Value::Map claims{{"iss", Issuer()},
                      {"aud", request.client},
                      {"sub", user},
                      {"nonce", request.nonce},
                      {"exp", std::chrono::floor<std::chrono::seconds>(now).count() + 3600}};
    // The callback runs while `lock` is held, so it must not call SignIn or ForgetCodes, which
    // lock the same mutex.
    changeClaims(claims);
    // The refusals above return earlier, so a failed attempt doesn't use up the code.
    found->second.request.client = "nobody";  // a code works only once
    return {.Body = WriteJson(Value::Map{{"id_token", "e30." + ToUrlBase64(WriteJson(claims)) + ".c2lnbmF0dXJl"}})};
}

}  // namespace kit
