#include "backend/wire/ProfileBody.h"

#include <map>

#include "engine/core/Records.h"

namespace brisklane {

using namespace engine;

std::string WriteProfileBody(const DataContainer& profile) {
    return WriteJson(Value::Map{{"profile", ToJson(profile)}});
}

std::optional<DataContainer> ReadProfileBody(const std::string& body) {
    const auto members = FromJson<std::optional<std::map<std::string, std::optional<std::string>>>>(body);
    if (!members) return std::nullopt;
    const auto profile = members->find("profile");
    if (profile == members->end() || !profile->second) throw JsonError("The reply contains no profile");
    return FromJson<std::optional<DataContainer>>(*profile->second);
}

}  // namespace brisklane
