#pragma once

#include <cstdint>
#include <filesystem>

#include "server/framework/Router.h"

namespace server {

constexpr Reason diskFull{507, "the disk is nearly full"};

// True if less than 1 GB of the disk is free, or a tenth of a smaller disk. That space is reserved for saved games.
// `reusable` bytes on the disk count as free. With `reserves`, this many times the space must be free.
bool IsDiskNearlyFull(const std::filesystem::path& folder, std::uintmax_t reusable = 0, double reserves = 1);

}  // namespace server
