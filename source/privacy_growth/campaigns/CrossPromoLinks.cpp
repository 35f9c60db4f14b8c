/*
 * Writes impression data into a link's query and reads it back. The data is nested: as JSON text
 * it is one value in an outer JSON object, and that object's text is the link's passthrough
 * parameter. Both directions use Link to take the address apart and ReadPassthrough to open the
 * outer object.
 */
#include "privacy_growth/campaigns/CrossPromoLinks.h"

#include <boost/algorithm/string/classification.hpp>
#include <boost/algorithm/string/split.hpp>

#include "foundation/network/UriExtensions.h"

namespace brisklane {
namespace {

constexpr const char* passthroughKey = "_p";
constexpr const char* payloadKey = "quvo_xp_popup";

std::vector<std::string> Split(const std::string& text, char sign) {
    std::vector<std::string> pieces;
    boost::split(pieces, text, [sign](char candidate) { return candidate == sign; });
    return pieces;
}

struct Link {
    std::string base;
    Value::Map parameters;

    // Splits a?b=1&c into the base a and the parameters b, with the text 1, and c, with an empty
    // text. ToText writes the latter as c= with an equals sign.
    explicit Link(const std::string& url) {
        const std::vector<std::string> halves = Split(url, '?');
        base = halves[0];
        if (halves.size() == 1) return;
        for (const std::string& piece : Split(halves[1], '&')) {
            const std::vector<std::string> pair = Split(piece, '=');
            parameters.Set(UriExtensions::UnescapeDataString(pair[0]),
                           pair.size() == 1 ? "" : UriExtensions::UnescapeDataString(pair[1]));
        }
    }

    std::string ToText() const {
        std::string text = base;
        char mark = '?';
        // The values are used as texts without a check, so nothing but texts may be put into
        // `parameters`. The mark is a question mark for the first one and an ampersand afterwards.
        for (const auto& [key, value] : parameters) {
            text += std::exchange(mark, '&') + UriExtensions::EscapeDataString(key) + '=' +
                    UriExtensions::EscapeDataString(*value.As<std::string>());
        }
        return text;
    }
};

// A key that is absent and a value that isn't a text both give an empty text.
std::string TextOf(const Value::Map& parameters, const char* key) {
    const Value* value = parameters.Find(key);
    const auto* text = value ? value->As<std::string>() : nullptr;
    return text ? *text : std::string();
}

// Returns an empty map if the text isn't a JSON object that contains only texts.
Value::Map ReadPassthrough(const std::string& text) {
    try {
        const Value read = ParseJson(text);
        const auto* map = read.As<Value::Map>();
        // Null values are let through as well; TextOf later reads them as empty.
        if (map && std::ranges::all_of(*map, [](const auto& entry) {
                return entry.value.IsNone() || entry.value.template As<std::string>();
            }))
            return *map;
    } catch (const JsonError&) {
    }
    return {};
}

}  // namespace

std::string EmbedDeeplinkData(const std::string& url, const DeepLinkData& data) {
    Link link(url);
    const std::string given = TextOf(link.parameters, passthroughKey);
    Value::Map passthrough = ReadPassthrough(given);
    // The link may already pass on something that isn't a JSON object. It's kept as a key with an
    // empty text: abc becomes an object with the key abc, next to the payload added below.
    if (passthrough.empty() && !given.empty()) passthrough.Set(given, "");
    // The payload goes in as JSON text and not as a nested object, because ReadPassthrough rejects
    // objects that contain anything but texts and nulls.
    passthrough.Set(payloadKey, ToJson(data));
    link.parameters.Set(passthroughKey, WriteJson(passthrough));
    return link.ToText();
}

std::optional<DeepLinkData> TryGetXPDataFromDeepLinkUrl(const std::string& url) {
    return TryGetXPDataFromDeepLinkDictionary(Link(url).parameters);
}

std::optional<DeepLinkData> TryGetXPDataFromDeepLinkDictionary(const Value::Map& parameters) {
    const std::string payload = TextOf(ReadPassthrough(TextOf(parameters, passthroughKey)), payloadKey);
    try {
        // Links come from outside the game, so a payload that can't be parsed counts as no data
        // and isn't an error.
        return FromJson<std::optional<DeepLinkData>>(payload);
    } catch (const JsonError&) {
        return {};
    }
}

}  // namespace brisklane
