#include "backend/wire/ProfileBody.h"

#include <map>

#include "engine/core/Digest.h"
#include "engine/core/Records.h"

namespace brisklane {

using namespace engine;

namespace {

std::optional<std::string> ProfileText(const std::string& body) {
    const auto members = FromJson<std::optional<std::map<std::string, std::optional<std::string>>>>(body);
    if (!members) return std::nullopt;
    const auto profile = members->find("profile");
    if (profile == members->end() || !profile->second) throw JsonError("The reply contains no profile");
    return profile->second;
}

}  // namespace

std::string WriteProfileBody(const DataContainer& profile) {
    return WriteJson(Value::Map{{"profile", ToJson(profile)}});
}

std::optional<DataContainer> ReadProfileBody(const std::string& body) {
    const std::optional<std::string> text = ProfileText(body);
    return text ? FromJson<std::optional<DataContainer>>(*text) : std::nullopt;
}

std::string ProfileTag(const std::string& body) {
    const std::optional<std::string> text = ProfileText(body);
    return text ? '"' + Sha1(*text) + '"' : "";
}

}  // namespace brisklane
