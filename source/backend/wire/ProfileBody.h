#pragma once

#include <optional>
#include <string>

#include "game/profile/DataContainer.h"

namespace brisklane {

// The profile in requests and replies is a JSON text inside a JSON object. `ReadProfileBody` returns `nullopt` for
// null, and throws JsonError for anything else.
std::string WriteProfileBody(const DataContainer& profile);
std::optional<DataContainer> ReadProfileBody(const std::string& body);

// Identifies the profile in a body, for the header If-Match of an upload. Empty if there is none.
std::string ProfileTag(const std::string& body);

}  // namespace brisklane
