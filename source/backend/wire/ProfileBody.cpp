/*
 * Packs a profile into the body of a request, and gets it or its tag from a body. Reading and
 * tagging both go through `ProfileText`, so they agree on which bodies hold a profile.
 */
#include "backend/wire/ProfileBody.h"

#include <boost/describe/class.hpp>

#include "engine/core/Digest.h"
#include "engine/core/Records.h"

namespace brisklane {

using namespace engine;

namespace {

struct ProfileReply {
    std::optional<std::string> profile;
};
BOOST_DESCRIBE_STRUCT(ProfileReply, (), (profile))

std::optional<std::string> ProfileText(const std::string& body) {
    // The body `null` gives `nullopt`, but `{"profile":null}` is an error.
    const auto reply = FromJson<std::optional<ProfileReply>>(body);
    if (reply && !reply->profile) throw JsonError("The reply contains no profile");
    return reply ? reply->profile : std::nullopt;
}

}  // namespace

std::string WriteProfileBody(const DataContainer& profile) {
    return WriteJson(Value::Map{{"profile", ToJson(profile)}});
}

std::optional<DataContainer> ReadProfileBody(const std::string& body) {
    const std::optional<std::string> text = ProfileText(body);
    // The inner text is parsed on its own, and may be `null` as well.
    return text ? FromJson<std::optional<DataContainer>>(*text) : std::nullopt;
}

std::string ProfileTag(const std::string& body) {
    // The hash covers the text exactly as received, so the same data with other spacing gets
    // another tag. The quotes belong to the tag, as HTTP requires.
    const std::optional<std::string> text = ProfileText(body);
    return text ? '"' + Sha1(*text) + '"' : "";
}

}  // namespace brisklane
