#pragma once

#include <string>
#include <string_view>

#include "game/profile/DataContainer.h"

namespace brisklane {

// The profile as one MS-NRBF stream: a list object whose array refers to an object for each item.
std::string WriteProfile(const DataContainer& profile);

// The older layout has another item class, with a mark that nobody reads any more.
enum class ProfileLayout { Current, Older };

// Throws FormatException for anything but a whole profile of that layout.
DataContainer ReadProfile(std::string_view bytes, ProfileLayout layout);

}  // namespace brisklane
