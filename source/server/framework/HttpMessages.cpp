/*
 * Translates between Beast's HTTP messages and the server's own types. `ReadHead` turns a parsed
 * head into a `WebRequest` with a decoded path, a query map and header names in lower case, on
 * which `AcceptsGzip` relies. `WriteHead` describes a finished reply, so the body must already
 * have its final, perhaps compressed, form.
 */
#include "server/framework/HttpMessages.h"

#include <algorithm>
#include <boost/beast/core/string.hpp>
#include <boost/beast/http/empty_body.hpp>
#include <boost/beast/http/rfc7230.hpp>
#include <boost/beast/http/write.hpp>
#include <curl/curl.h>
#include <sstream>

#include "server/framework/Time.h"

namespace server {
namespace {

namespace http = boost::beast::http;

std::string DecodeUrl(std::string_view text) {
    if (text.empty()) return {};  // with length 0, curl would search for a null character
    int length = 0;
    // Curl allocates the result, so `curl_free` must release it. The length is needed because
    // "%00" decodes to a null character, where a copy without a length would end.
    const std::unique_ptr<char, decltype(&curl_free)> plain(
        curl_easy_unescape(nullptr, text.data(), static_cast<int>(text.size()), &length), curl_free);
    return plain ? std::string(plain.get(), static_cast<std::size_t>(length)) : std::string();
}

// "a=1&b&a=2+3" gives "2 3" for a and an empty text for b: the last of several equal names wins.
std::map<std::string, std::string> ReadQuery(std::string text) {
    // This must happen before decoding. Otherwise a plus sign sent as "%2B" would also become a
    // space.
    std::replace(text.begin(), text.end(), '+', ' ');
    std::map<std::string, std::string> query;
    for (std::size_t begin = 0; begin < text.size();) {
        const std::size_t end = std::min(text.find('&', begin), text.size());
        const std::string_view pair = std::string_view(text).substr(begin, end - begin);
        const std::size_t equals = std::min(pair.find('='), pair.size());
        query[DecodeUrl(pair.substr(0, equals))] = DecodeUrl(pair.substr(std::min(equals + 1, pair.size())));
        begin = end + 1;
    }
    return query;
}

}  // namespace

WebRequest ReadHead(const HttpParser& parser) {
    const auto& from = parser.get();
    const std::string target(from.target());
    // Without a question mark this is the end of the target, so all of it is the path.
    const std::size_t question = std::min(target.find('?'), target.size());
    WebRequest request{std::string(from.method_string()), DecodeUrl(std::string_view(target).substr(0, question))};
    if (question < target.size()) request.query = ReadQuery(target.substr(question + 1));
    for (const auto& field : from) {
        std::string name(field.name_string());
        // Header names ignore case, so one spelling is needed for lookups. If a header is
        // repeated, its last value stays.
        std::transform(name.begin(), name.end(), name.begin(),
                       [](unsigned char letter) { return std::tolower(letter); });
        request.headers[name] = std::string(field.value());
    }
    return request;
}

bool AcceptsGzip(const WebRequest& request) {
    const std::string codings = request.Header("accept-encoding");
    for (const auto& [coding, parameters] : http::ext_list(codings)) {
        // The first entry for gzip decides. A wildcard "*" doesn't count as gzip.
        if (!boost::beast::iequals(coding, "gzip")) continue;
        // A weight of 0, or 0.000, excludes it.
        return std::ranges::none_of(parameters, [](const auto& parameter) {
            // "0.5" has a character other than zeros and points, so it doesn't exclude gzip.
            return boost::beast::iequals(parameter.first, "q") &&
                   parameter.second.find_first_not_of("0.") == parameter.second.npos;
        });
    }
    return false;
}

std::string WriteHead(const WebResponse& response, const HttpParser& parser, bool keepAlive) {
    const auto& request = parser.get();
    http::response<http::empty_body> head(static_cast<http::status>(response.status), request.version());
    head.set(http::field::content_type, response.type);
    head.set(http::field::date, ToWebDate(Now()));
    head.set(http::field::accept_encoding, "gzip");  // tells clients that they may compress requests
    if (response.isCompressed) head.set(http::field::content_encoding, "gzip");
    // Forbid caching of replies for a player. Otherwise a proxy could return an old saved game as the latest one.
    if (request.count(http::field::authorization) > 0 || request.method() != http::verb::get)
        head.set(http::field::cache_control, "no-store");
    else
        head.set(http::field::vary, "Accept-Encoding");
    // The header that this needs depends on the HTTP version, which was taken from the request
    // above.
    head.keep_alive(keepAlive);
    // On a connection that stays open, the client finds the end of the body by this length.
    head.content_length(response.body.size());
    std::ostringstream text;
    // Writes the status line and the headers, but not the body.
    text << head.base();
    return std::move(text).str();
}

}  // namespace server
