#pragma once

#include <cstdint>
#include <filesystem>
#include <mutex>

#include "server/framework/Router.h"

namespace server {

// Stores analytics events. Each account has a folder with a file for each installation of the game, and each line of a
// file is a list of events. Events without an account are in the folder "nobody".
class Reports {
public:
    // Files that are larger than `mostBytes` are deleted before the next line is written.
    Reports(const std::filesystem::path& folder, Router& router, std::uintmax_t mostBytes);

    // Deletes the player's events, and those that the same installations sent without an account. Ignores the player's
    // events from then on.
    void Forget(const std::string& player);

private:
    const std::filesystem::path accounts;
    std::mutex lock;  // guards the files
};

}  // namespace server
