/*
 * Resolves relative addresses and escapes text with libcurl, and finds query values by plain
 * string search. Set turns curl's error codes into exceptions, and CopyAndFree takes over strings
 * that curl has allocated.
 */
#include "foundation/network/UriExtensions.h"

#include <boost/algorithm/string/split.hpp>
#include <curl/curl.h>
#include <memory>
#include <vector>

#include "engine/core/Exception.h"

namespace brisklane {
namespace {

using Url = std::unique_ptr<CURLU, decltype(&curl_url_cleanup)>;

// A null value clears the part.
void Set(const Url& url, CURLUPart part, const char* value) {
    if (const CURLUcode error = curl_url_set(url.get(), part, value, CURLU_URLENCODE))
        throw engine::FormatException(std::string(value ? value : "") + ": " + curl_url_strerror(error));
}

std::string CopyAndFree(char* text) {
    const std::unique_ptr<char, decltype(&curl_free)> owner(text, curl_free);
    // The result is built before `owner` frees the buffer.
    return text;
}

}  // namespace

std::string UriExtensions::RelativeFromPath(const std::string& baseURI, const std::string& path) {
    // A colon in the first part ends a scheme. Refuse that, because the path would then replace the whole base.
    const std::size_t end = path.find_first_of(":/?#");
    // "a:b" is refused, but "a/b:c" is fine because the slash comes first.
    if (end != path.npos && path[end] == ':') throw engine::FormatException(path + ": expected a relative address");

    const Url url(curl_url(), curl_url_cleanup);
    Set(url, CURLUPART_URL, baseURI.c_str());
    Set(url, CURLUPART_QUERY, nullptr);
    Set(url, CURLUPART_FRAGMENT, nullptr);
    // Setting an address again resolves it against the current one: "z" on a base path of "/x/y"
    // gives "/x/z".
    Set(url, CURLUPART_URL, path.c_str());

    char* resolved = nullptr;
    curl_url_get(url.get(), CURLUPART_URL, &resolved, 0);
    return CopyAndFree(resolved);
}

std::string UriExtensions::EscapeDataString(const std::string& text) {
    return CopyAndFree(curl_easy_escape(nullptr, text.data(), static_cast<int>(text.size())));
}

std::string UriExtensions::UnescapeDataString(const std::string& text) {
    int length = 0;
    char* unescaped = curl_easy_unescape(nullptr, text.data(), static_cast<int>(text.size()), &length);
    const std::unique_ptr<char, decltype(&curl_free)> owner(unescaped, curl_free);
    // The length is passed on because the text may contain zero bytes, from "%00".
    return {unescaped, static_cast<std::size_t>(length)};
}

std::optional<std::string> UriExtensions::QueryValue(const std::string& uri, const std::string& key) {
    const std::size_t query = uri.find('?');
    if (query == uri.npos) return {};
    std::vector<std::string> parts;
    // Takes the part between '?' and '#': "p?a=1&b=2#c" gives 9 - 1 - 1 = 7 characters, "a=1&b=2".
    // Without a '#', the count is huge and substr stops at the end.
    boost::split(parts, uri.substr(query + 1, uri.find('#') - query - 1), [](char sign) { return sign == '&'; });
    // The first match wins, and its value is returned still escaped.
    for (const std::string& part : parts)
        if (part.starts_with(key + "=")) return part.substr(key.size() + 1);
    return {};
}

}  // namespace brisklane
