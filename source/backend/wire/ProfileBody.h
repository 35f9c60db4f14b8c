#pragma once

#include <optional>
#include <string>

#include "game/profile/DataContainer.h"

namespace brisklane {

// The cloud profile as it travels: a text inside an object. JsonError for anything else; none for null.
std::string WriteProfileBody(const DataContainer& profile);
std::optional<DataContainer> ReadProfileBody(const std::string& body);

}  // namespace brisklane
