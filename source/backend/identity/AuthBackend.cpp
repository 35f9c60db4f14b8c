/*
 * Sends the account operations as POST requests and turns the JSON replies into identities. Each
 * operation builds a request with `Post`, adds its token, header or body, and passes it to
 * `RequestIdentity` with a handler that gives some statuses their own exception. `RequestIdentity`
 * waits for the reply, lets the handler look at a failure first, and gives the content of a
 * success to `ReadIdentity`. Between calls, only `Refresh` changes state: it remembers its latest
 * task and the token that it was started for.
 */
#include "backend/identity/AuthBackend.h"

#include <fmt/core.h>
#include <functional>

#include "backend/identity/AuthErrors.h"
#include "backend/session/BackendRequester.h"
#include "engine/core/Records.h"
#include "foundation/network/UriExtensions.h"

namespace brisklane {
namespace {

struct RefreshRequest {
    std::string refreshToken;
    std::optional<std::string> fbAccessToken;  // the backend expects this member, but the game never sets it
};
BOOST_DESCRIBE_STRUCT(RefreshRequest, (), (refreshToken, fbAccessToken))

struct LinkResponse {
    std::optional<std::string> type;
    std::string id;
};
BOOST_DESCRIBE_STRUCT(LinkResponse, (), (type, id))

struct UserResponse {
    std::string id;
    std::optional<std::string> name;
    std::optional<std::string> picture;
    std::vector<LinkResponse> links;
    std::optional<bool> isGuest;
};
BOOST_DESCRIBE_STRUCT(UserResponse, (), (id, name, picture, links, isGuest))

struct StateResponse {
    std::string idToken;
    int idTokenTtl = 0;  // seconds
    std::string refreshToken;
    std::optional<UserResponse> user;
    std::optional<std::string> signInClient;
};
BOOST_DESCRIBE_STRUCT(StateResponse, (), (idToken, idTokenTtl, refreshToken, user, signInClient))

AuthUser ToUser(const UserResponse& response) {
    AuthUser user{response.id, response.name, response.picture, {}, response.isGuest};
    // A link without a type is kept under the provider "invalid", so the number of links still
    // matches the reply. `AuthProvider` puts the type in lower case, so "Google" equals
    // `AuthProvider::GoogleSignIn`.
    for (const LinkResponse& link : response.links)
        user.Links.push_back({AuthProvider(link.type.value_or("invalid")), link.id});
    return user;
}

// With `Renewed`, a reply without a refresh token is an error. With `Unchanged`, the reply's
// refresh token isn't read and the identity's stays empty, so `IsValid` is false until the caller
// puts the old token in.
enum class RefreshToken { Renewed, Unchanged };

// A `JsonError` isn't one of the errors that `IAuthBackend` promises, so it becomes a
// `ParseException` here.
StateResponse ReadState(const std::string& body) {
    try {
        return FromJson<StateResponse>(body);
    } catch (const JsonError& error) {
        throw ParseException(error);
    }
}

// Returns a complete result or throws: the user's id and the identity token are required for every
// operation, the refresh token only for `Renewed`.
AuthStoredIdentity ReadIdentity(const std::string& body, RefreshToken refreshToken) {
    const StateResponse state = ReadState(body);
    if (!state.user) throw InvalidResponseException("No user in backend response");
    if (state.user->id.empty()) throw InvalidResponseException("Invalid user in backend response");
    AuthStoredIdentity identity{.User = ToUser(*state.user), .SignInClient = state.signInClient.value_or("")};
    if (refreshToken == RefreshToken::Renewed) {
        if (state.refreshToken.empty()) throw InvalidResponseException("Invalid refresh token in response");
        identity.RefreshToken = {state.refreshToken};
    }
    if (state.idToken.empty()) throw InvalidResponseException("Invalid identity token in response");
    // The backend sends a duration, which is added to the device's time when the reply is read.
    // With a duration of 3600, a reply read at 12:00:00 UTC gives 13:00:00. The time that the
    // reply was under way isn't subtracted.
    identity.IdentityToken = {state.idToken, Clock::UtcNow() + std::chrono::seconds(state.idTokenTtl)};
    return identity;
}

// Throws an exception if this status has a special meaning for the operation.
using ErrorHandler = std::function<void(int status, const std::string& reason)>;

// Returns normally for other statuses, and `RequestIdentity` then throws its general exception.
void ThrowTokenError(int status, const std::string& reason) {
    if (status == 400) throw InvalidRefreshTokenException("Invalid refresh token: " + reason);
    if (status == 404) throw InvalidUserException("User not found: " + reason);
}

// The parameters are values, not references, because this is a coroutine: the operations return
// its task at once, and their locals are gone while it still waits for the reply.
Task<AuthStoredIdentity> RequestIdentity(std::shared_ptr<IHttpRequester> requester, HttpRequest request,
                                         RefreshToken refreshToken, ErrorHandler onError, std::stop_token stop,
                                         std::optional<BackendProof> proof = {}) {
    // The message of a failure needs this text, but the request is moved away in the next
    // statement.
    const std::string requestLine = request.Method + " " + request.Uri;
    const HttpResponse response = AWAIT(proof ? RequestAndVerify(requester, std::move(request), *proof, std::move(stop))
                                              : requester->Request(std::move(request), std::move(stop)));
    if (!response.IsSuccess()) {
        // The handler comes first, because its exceptions tell more. If a refresh ends with 500,
        // `ThrowTokenError` returns and the next line throws.
        onError(response.Status, response.ReasonPhrase);
        throw InvalidResponseException(fmt::format("Failed {}, reason: {}", requestLine, response.ReasonPhrase));
    }
    co_return ReadIdentity(response.Content, refreshToken);
}

}  // namespace

AuthBackend::AuthBackend(Log log, AuthServiceOptions::HttpBackend newOptions) : options(std::move(newOptions)) {
    // The checks read `options`, because `newOptions` has been moved from.
    if (options.Endpoint.empty())
        throw ArgumentException("Invalid endpoint uri in HttpBackendBuilder, please specify a valid URI");
    if (options.Version.empty())
        throw ArgumentException("Invalid endpoint uri in HttpBackendBuilder, please specify a valid version");
    // A requester from the caller is kept, and `log` is then unused.
    if (!options.Requester) options.Requester = std::make_shared<HttpRequester>(std::move(log));
}

// With version "v1.0", the operation "refresh" gives the path "/v1.0/auth/refresh", and
// "google/login" gives "/v1.0/auth/google/login".
HttpRequest AuthBackend::Post(const std::string& operation) const {
    return {.Method = "POST",
            .Uri = UriExtensions::RelativeFromPath(options.Endpoint, "/" + options.Version + "/auth/" + operation)};
}

// No status has a special meaning here, so the handler does nothing and every unsuccessful reply
// ends in an `InvalidResponseException`.
Task<AuthStoredIdentity> AuthBackend::Register(const std::string& messageId, std::stop_token stop) {
    HttpRequest request = Post("register");
    request.SetHeader("quvo-message-id", messageId);
    return RequestIdentity(
        options.Requester, std::move(request), RefreshToken::Renewed, [](int, const std::string&) {}, std::move(stop));
}

HttpRequest AuthBackend::RefreshWith(const std::string& token) const {
    HttpRequest request = Post("refresh");
    SetJson(request, ToJson(RefreshRequest{token, {}}));
    return request;
}

Task<AuthStoredIdentity> AuthBackend::Refresh(const AuthRefreshToken& token, std::stop_token stop) {
    // Joins a request only while it runs and only for the same token. If A is being refreshed, a
    // second call with A gets the same task, while a call with B starts a request and takes A's
    // place, so that a further call with A starts one again. The shared request uses the stop
    // token of the call that started it.
    if (refresh && !refresh->IsDone() && refreshed == token) return *refresh;
    // `refreshed` must change together with `refresh`, or a later call could get the identity of
    // another token.
    refreshed = token;
    // `Refusal` is the status that `ThrowTokenError` reports as an invalid refresh token, so keep
    // the two numbers equal.
    refresh = RequestIdentity(
        options.Requester, RefreshWith(token.Token), RefreshToken::Renewed, ThrowTokenError, std::move(stop),
        BackendProof{.Text = "idToken", .WithInvalidToken = RefreshWith("nobody"), .Refusal = 400});
    return *refresh;
}

// Passes no proof and leaves `refresh` and `refreshed` alone, so it neither joins a running
// `Refresh` nor replaces it. A 400 still throws `InvalidRefreshTokenException`.
Task<AuthStoredIdentity> AuthBackend::TryRefresh(const AuthRefreshToken& token, std::stop_token stop) {
    return RequestIdentity(options.Requester, RefreshWith(token.Token), RefreshToken::Renewed, ThrowTokenError,
                           std::move(stop));
}

Task<AuthStoredIdentity> AuthBackend::Login(const AuthProviderCredentials& credentials, std::stop_token stop) {
    HttpRequest request = Post(credentials.Provider.ID + "/login");
    SetJson(request, WriteJson(credentials.Parameters));
    // The handler owns a copy of the provider, because it runs after the reply, when `credentials`
    // may no longer exist.
    const ErrorHandler onError = [provider = credentials.Provider](int status, const std::string& reason) {
        if (status == 400)
            throw ProviderCredentialsException(
                provider, fmt::format("Invalid credentials for provider {}: {}", provider.ToString(), reason));
        if (status == 404) throw InvalidUserException("User not found for token: " + reason);
    };
    return RequestIdentity(options.Requester, std::move(request), RefreshToken::Renewed, onError, std::move(stop));
}

Task<AuthStoredIdentity> AuthBackend::Connect(const AuthIdentityToken& token,
                                              const AuthProviderCredentials& credentials, std::stop_token stop) {
    HttpRequest request = Post(credentials.Provider.ID + "/connect");
    Bearer(request, token.Token);
    SetJson(request, WriteJson(credentials.Parameters));
    const ErrorHandler onError = [provider = credentials.Provider](int status, const std::string& reason) {
        const auto about = [&](const char* pattern) { return Format(pattern, provider.ToString(), reason); };
        // The exceptions for 409 and 412 are both a `ProviderTakenException`, so a caller can
        // catch either with one handler. A status that isn't listed leaves the switch and gets the
        // general exception.
        switch (status) {
            case 400:
                throw ProviderCredentialsException(provider, about("Invalid credentials for provider {0}: {1}"));
            case 401:
                throw InvalidIdentityTokenException("Invalid or expired identity token: " + reason);
            case 409:
                throw ProviderConflictException(provider, about("Provider account is already linked {0}: {1}"));
            case 412:
                throw ProviderAlreadyLinkedException(provider, about("User is already linked to provider {0}: {1}"));
        }
    };
    return RequestIdentity(options.Requester, std::move(request), RefreshToken::Unchanged, onError, std::move(stop));
}

Task<AuthStoredIdentity> AuthBackend::Disconnect(const AuthIdentityToken& token, const AuthProvider& provider,
                                                 std::stop_token stop) {
    HttpRequest request = Post(provider.ID + "/disconnect");
    Bearer(request, token.Token);
    const ErrorHandler onError = [provider](int status, const std::string& reason) {
        // Here 400 means a missing link, not bad credentials as in `Login` and `Connect`.
        if (status == 400)
            throw ProviderNotLinkedException(
                provider, fmt::format("User is not linked to provider {}: {}", provider.ToString(), reason));
        if (status == 401) throw InvalidIdentityTokenException("Invalid or expired identity token: " + reason);
    };
    return RequestIdentity(options.Requester, std::move(request), RefreshToken::Unchanged, onError, std::move(stop));
}

}  // namespace brisklane
