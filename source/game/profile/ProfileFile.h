#pragma once

#include <string>
#include <string_view>

#include "engine/core/Exception.h"
#include "game/profile/DataContainer.h"

namespace brisklane {

// The profile as one MS-NRBF stream: a list object whose array refers to an object for each item.
std::string WriteProfile(const DataContainer& profile);

// The older layout has another item class, with a mark that nobody reads any more.
enum class ProfileLayout { Current, Older };

// The items are of another class than those of the layout that was asked for.
struct OtherLayout : engine::FormatException {
    using FormatException::FormatException;
};

// Throws FormatException for anything but a whole profile of that layout.
DataContainer ReadProfile(std::string_view bytes, ProfileLayout layout);

}  // namespace brisklane
