/*
 * Exchanges the code from a browser sign-in for the id of the player's account at an OpenID
 * Connect provider. Load reads and checks the settings. FindUser looks up a token without waiting
 * for the network, and returns nothing until Ask has stored an id or a refusal for it. Ask blocks
 * while RequestUser sends the code and ReadReply checks the claims in the answer. The lock guards
 * the stored results, but isn't held during the exchange, so a slow provider doesn't hold up other
 * lookups.
 */
#include "server/SignInProvider.h"

#include <algorithm>
#include <boost/algorithm/string/classification.hpp>
#include <boost/algorithm/string/split.hpp>
#include <chrono>
#include <curl/curl.h>
#include <fmt/core.h>
#include <openssl/evp.h>

#include "engine/core/Digest.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "engine/data/Files.h"
#include "engine/data/HostOverride.h"
#include "server/framework/Time.h"
#include "server/framework/Tokens.h"

namespace server {
namespace {

constexpr const char* settingsFile = "sign-in.json";
constexpr long longestWait = 4;  // in seconds. The game waits one second longer
constexpr std::size_t longestReply = 64 << 10, longestUser = 255;
// In seconds. Strangers could fill the memory with refusals, so the server only keeps them until it has sent its reply.
constexpr std::int64_t userKeptFor = 10 * minute, refusalKeptFor = 10;

constexpr Reason noCode{400, "this server needs a real sign-in, not a name"};
constexpr Reason refusedCode{400,
                             "the provider refuses the code: it is wrong, too old, used, or for something else. If all "
                             "codes are refused, sign-in.json may contain a wrong 'server'"};
constexpr Reason otherIssuer{400, "the sign-in comes from another provider"};
constexpr Reason otherAudience{400, "the sign-in is for another app"};
constexpr Reason otherNonce{400, "the sign-in belongs to another request"};
constexpr Reason expired{400, "the sign-in has expired"};
constexpr Reason noUser{400, "the sign-in has no valid id of the player"};

// The parts of a game's token. Throws a `RequestError` if it has another form.
struct Token {
    std::string port, secret, code;

    // Two spaces in a row produce an empty part, so "5000  a b" has four parts and is refused. The
    // port becomes part of the redirect address, so it may only consist of digits.
    explicit Token(const std::string& text) {
        std::vector<std::string> parts;
        boost::split(parts, text, boost::is_any_of(" "));
        const auto isPort = [](const std::string& part) {
            return !part.empty() && part.size() <= 5 && std::ranges::all_of(part, boost::is_digit());
        };
        if (parts.size() != 3 || !isPort(parts[0]) || parts[1].empty() || parts[2].empty()) throw RequestError(noCode);
        port = parts[0], secret = parts[1], code = parts[2];
    }
};

struct Reply {
    long status = 0;  // 0 if there is no reply
    std::string body;
    std::string failure;
};

// Sends a form, and waits for the reply. Don't use engine::HttpClient here: its replies arrive on the main thread.
Reply PostForm(const std::string& address, const std::vector<std::pair<const char*, std::string>>& fields,
               const std::string& certificates) {
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> request(curl_easy_init(), curl_easy_cleanup);
    std::string form;
    for (const auto& [name, value] : fields) {
        // Codes can contain characters with a meaning in forms: "4/a+b" becomes "4%2Fa%2Bb".
        // Unescaped, the plus would arrive as a space.
        const std::unique_ptr<char, decltype(&curl_free)> escaped(
            curl_easy_escape(nullptr, value.data(), static_cast<int>(value.size())), curl_free);
        form += fmt::format("{}{}={}", form.empty() ? "" : "&", name, escaped.get());
    }
    Reply reply;
    // The plus sign turns the lambda into a function pointer, which the variadic curl_easy_setopt
    // needs. Taking fewer bytes than offered makes curl abort: with 60000 bytes stored, 10000 more
    // would exceed 65536, so the transfer fails and the status stays 0.
    const auto take = +[](char* bytes, std::size_t, std::size_t count, void* body) {
        auto& text = *static_cast<std::string*>(body);
        if (text.size() + count > longestReply) return std::size_t{0};
        text.append(bytes, count);
        return count;
    };
    CURL* const handle = request.get();
    curl_easy_setopt(handle, CURLOPT_URL, address.c_str());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_PROXY, "");
    // Without this, curl may use signals for timeouts, which is a problem with several threads.
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_TIMEOUT, longestWait);
    // Nobody checks the signature of the sign-in later, so trust in its content rests on the
    // certificate and the host name checked here.
    curl_easy_setopt(handle, CURLOPT_SSL_VERIFYPEER, 1L);
    curl_easy_setopt(handle, CURLOPT_SSL_VERIFYHOST, 2L);
    // curl keeps pointers to the certificates and the form instead of copies, so both must live
    // until curl_easy_perform returns.
    curl_blob trusted{const_cast<char*>(certificates.data()), certificates.size(), CURL_BLOB_NOCOPY};
    if (!certificates.empty()) curl_easy_setopt(handle, CURLOPT_CAINFO_BLOB, &trusted);
    curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE, static_cast<long>(form.size()));
    curl_easy_setopt(handle, CURLOPT_POSTFIELDS, form.c_str());
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, take);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, &reply.body);
    const CURLcode outcome = curl_easy_perform(handle);
    // A reply with an HTTP error such as 400 also counts as CURLE_OK, so callers have to look at
    // the status.
    if (outcome == CURLE_OK)
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &reply.status);
    else
        reply.failure = curl_easy_strerror(outcome);
    return reply;
}

std::string DecodeUrlBase64(std::string text) {
    std::ranges::replace(text, '-', '+');
    std::ranges::replace(text, '_', '/');
    // EVP_DecodeBlock needs a multiple of four characters, and decodes padding to zero bytes,
    // which are cut off at the end: "YWI" becomes "YWI=", which gives three bytes, of which "ab"
    // remains. Three signs of padding would mean that a single character is left over, which can't
    // encode a byte.
    const std::size_t padding = (4 - text.size() % 4) % 4;
    text.append(padding, '=');
    std::string bytes(text.size() / 4 * 3, '\0');
    const int size =
        EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                        reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()));
    if (size < 0 || padding > 2) throw JsonError("expected Base64");
    bytes.resize(static_cast<std::size_t>(size) - padding);
    return bytes;
}

// Returns the middle part of a JSON Web Token. Its signature needs no check, because the provider itself has sent it.
Fields ReadClaims(const std::string& token) {
    std::vector<std::string> parts;
    boost::split(parts, token, boost::is_any_of("."));
    if (parts.size() != 3) throw JsonError("expected a JSON Web Token");
    return Fields(ParseObject(DecodeUrlBase64(parts[1])));
}

// Plain HTTP is accepted for this computer alone, because the client's secret and the codes are
// sent to such an address. The colon after the host excludes names such as "localhost.example".
bool IsSafe(const std::string& address) {
    return address.starts_with("https://") || address.starts_with("http://127.0.0.1:") ||
           address.starts_with("http://localhost:");
}

}  // namespace

std::unique_ptr<SignInProvider> SignInProvider::Load(const std::filesystem::path& folder) {
    const std::filesystem::path file = folder / settingsFile;
    const std::optional<std::string> text = ReadFile(file);
    if (!text) return nullptr;
    const auto fail = [&file](const std::string& why) { throw Exception(fmt::format("{}: {}", file.string(), why)); };
    Settings settings;
    try {
        const Value::Map given = ParseObject(*text);
        // The default settings show which names exist, so a misspelt one is reported instead of
        // being ignored.
        const Value known = ToValue(settings);
        for (const auto& [name, value] : given)
            if (!known.As<Value::Map>()->Find(name)) fail(fmt::format("unknown name \"{}\"", name));
        ReadInto(settings, given);
    } catch (const JsonError& error) {
        fail(error.what());
    }
    while (settings.server.ends_with('/')) settings.server.pop_back();  // like the game
    for (const auto& [name, value] : {std::pair("client", settings.client),
                                      {"secret", settings.secret},
                                      {"server", settings.server},
                                      {"issuer", settings.issuer}})
        if (value.empty()) fail(fmt::format("\"{}\" is missing", name));
    // The server's address isn't checked here, because it only enters a hash in RequestUser.
    for (const auto& [name, value] : {std::pair("issuer", settings.issuer), {"tokens", settings.tokens}})
        if (!IsSafe(value)) fail(fmt::format("expected an https address in \"{}\"", name));
    return std::unique_ptr<SignInProvider>(new SignInProvider(std::move(settings)));
}

SignInProvider::SignInProvider(Settings given)
    : settings(std::move(given)), certificates(HostOverride::TrustedCertificates()) {
    curl_global_init(CURL_GLOBAL_DEFAULT);  // now, because it isn't safe on other threads
}

std::optional<std::string> SignInProvider::FindUser(const std::string& token) {
    // A malformed token throws here, instead of returning the value that tells the caller to ask
    // the provider.
    const Token checked(token);
    const std::lock_guard guard(lock);
    // The clock can be moved back, too, so the distance counts. Otherwise, entries from what is
    // then the future would stay too long. After 11 seconds, a refusal is dropped, but an id
    // stays.
    std::erase_if(results, [now = Now()](const auto& one) {
        return std::abs(now - one.second.time) > (one.second.refusal ? refusalKeptFor : userKeptFor);
    });
    const auto found = results.find(Digest(token));
    if (found == results.end()) return std::nullopt;
    if (found->second.refusal) throw RequestError(*found->second.refusal);
    return found->second.user;
}

void SignInProvider::Ask(const std::string& token) {
    Result result;
    try {
        result = RequestUser(token);
    } catch (const std::exception&) {
        result = ReportFault("the reply can't be understood");  // don't log the reply: it may contain secrets
    }
    result.time = Now();
    const std::lock_guard guard(lock);
    Result& known = results[Digest(token)];
    if (known.user.empty()) known = std::move(result);  // the same token may have succeeded in the meantime
}

SignInProvider::Result SignInProvider::RequestUser(const std::string& text) {
    const Token token(text);
    // The game derives the verifier from the address it knows, so the setting must be the same
    // text, or the provider refuses the codes. Hashed once more, the verifier gives the nonce that
    // ReadReply expects.
    const std::string verifier = Sha256UrlText(settings.server + " " + token.secret);
    const Reply reply = PostForm(settings.tokens,
                                 {{"grant_type", "authorization_code"},
                                  {"code", token.code},
                                  {"redirect_uri", "http://127.0.0.1:" + token.port},
                                  {"client_id", settings.client},
                                  {"client_secret", settings.secret},
                                  {"code_verifier", verifier}},
                                 certificates);
    // Separates faults of the provider or the settings, which are logged, from a refused code. For
    // example, status 400 with "invalid_grant" gives refusedCode, but 400 without an error, 429
    // and 500 are faults. Bodies from status 500 on aren't parsed, because they often aren't JSON.
    // If another body can't be parsed, the exception ends in Ask.
    if (reply.status == 0) return ReportFault(reply.failure);
    if (reply.status == 200) return ReadReply(reply.body, Sha256UrlText(verifier));
    const std::string error = reply.status < 500 ? Fields(ParseObject(reply.body)).TextOr("error", "") : "";
    if (error == "invalid_client") return ReportFault(fmt::format("{} has a wrong client or secret", settingsFile));
    if (error.empty() || reply.status != 400) return ReportFault(fmt::format("status {}", reply.status));
    return {.refusal = refusedCode};
}

SignInProvider::Result SignInProvider::ReadReply(const std::string& reply, const std::string& nonce) const {
    const Fields claims = ReadClaims(Fields(ParseObject(reply)).Text("id_token"));
    const std::string issuer = claims.Text("iss");
    // Google may leave out the scheme.
    if (issuer != settings.issuer && "https://" + issuer != settings.issuer) return {.refusal = otherIssuer};
    // The claim can be a text or a list. A list passes only if this client is its single entry.
    const Value* audience = claims.All().Find("aud");
    if (!audience || (*audience != Value(settings.client) && *audience != Value(Value::List{settings.client})))
        return {.refusal = otherAudience};
    if (claims.TextOr("nonce", "") != nonce) return {.refusal = otherNonce};
    // Use the real time, because the server's own clock can be moved.
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    if (claims.Integer("exp") <= std::chrono::floor<std::chrono::seconds>(now).count()) return {.refusal = expired};
    const std::string user = claims.TextOr("sub", "");
    if (user.empty() || user.size() > longestUser) return {.refusal = noUser};
    return {.user = user};
}

// Logs a fault that goes on only once, not for each player.
SignInProvider::Result SignInProvider::ReportFault(const std::string& why) {
    // The exchange stores the new time and returns the old one in a single step, so two threads
    // with the same fault don't both log it. The hour counts from the previous fault, not from the
    // last message: of faults after 0, 40 and 80 minutes, only the first is logged.
    const std::int64_t now = Now();
    if (std::abs(now - lastFault.exchange(now)) > hour)
        LogWarning("Players can't sign in, because there is no valid reply from {}: {}", settings.tokens, why);
    return {.refusal = noReply};
}

}  // namespace server

RECORD_JSON(server::SignInProvider::Settings)
