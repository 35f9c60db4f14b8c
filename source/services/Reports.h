#pragma once

#include <filesystem>
#include <mutex>
#include <vector>

#include "services/frame/Router.h"

namespace services {

// Keeps what games report of how they are played: a file a day, a chunk of events a line.
class Reports {
public:
    Reports(const std::filesystem::path& folder, Router& router);

    // All that names the player, and what the same installation reported before it had an account.
    void Forget(const std::string& player);

private:
    std::vector<std::filesystem::path> Files() const;

    const std::filesystem::path folder;
    std::mutex oneWriter;
};

}  // namespace services
