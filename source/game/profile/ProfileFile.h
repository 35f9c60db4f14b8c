#pragma once

#include <string>
#include <string_view>

#include "engine/core/Exception.h"
#include "game/profile/DataContainer.h"

namespace brisklane {

// Writes the profile as an MS-NRBF stream: a list object with an array that refers to one object per item.
std::string WriteProfile(const DataContainer& profile);

// In the older layout, items have a different class with one more member, which is no longer used.
enum class ProfileLayout { Current, Older };

// Thrown if the items have the class of the other layout.
struct OtherLayoutException : engine::FormatException {
    using FormatException::FormatException;
};

// Throws FormatException if the data isn't a complete profile in this layout.
DataContainer ReadProfile(std::string_view bytes, ProfileLayout layout);

}  // namespace brisklane
