/*
 * Splits a link at its separators into key and value pairs, and falls back to the entire link
 * under a single key when no pair can be used. Nothing is kept between calls; problems go to the
 * log and never to the caller.
 */
#include "privacy_growth/attribution/AttributionLink.h"

#include <boost/algorithm/string/classification.hpp>
#include <boost/algorithm/string/split.hpp>

namespace brisklane {

namespace {

std::vector<std::string> Split(std::string_view text, const char* signs) {
    std::vector<std::string> pieces;
    boost::split(pieces, text, boost::is_any_of(signs));
    return pieces;
}

Value::Map GetParameters(std::string_view link, const Log& log) {
    Value::Map parameters;
    const std::vector<std::string> pieces = Split(link, "?&");
    for (std::size_t index = 1; index < pieces.size(); ++index) {
        const std::vector<std::string> parts = Split(pieces[index], "=");
        // "a" has one part and "a=b=c" three, so both are skipped. "a=" has two and is kept with
        // an empty value.
        if (parts.size() != 2) continue;
        if (parameters.Find(parts[0]))
            log.Error("Duplicate key " + parts[0] + " with value: " + parts[1] +
                      " found in attribution data. This is not supported. Ignoring.");
        else
            parameters.Set(parts[0], parts[1]);
    }
    return parameters;
}

}  // namespace

Value::Map ResolveAttributionData(std::string_view link, const Log& log) {
    if (link.empty()) {
        log.Error("Received a deep link event with no data. Ignoring.");
        return {};
    }
    Value::Map parameters;
    // Without this check, a link such as "x&a=1" would be split at the "&" although it has no
    // query.
    if (link.find('?') != link.npos) parameters = GetParameters(link, log);
    if (!parameters.empty()) return parameters;
    log.Warning("Could not resolve attribution data received. Adding it to dictionary under the key *attribution*");
    return {{"attribution", link}};
}

}  // namespace brisklane
