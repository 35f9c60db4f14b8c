#pragma once

#include <filesystem>

#include "services/frame/Router.h"

namespace services {

// Keeps what games report of how they are played: a file a day, a chunk of events a line.
class Reports {
public:
    Reports(const std::filesystem::path& folder, Router& router);
};

}  // namespace services
