#pragma once

#include <cstdint>
#include <filesystem>
#include <mutex>

#include "server/framework/Router.h"

namespace server {

// Keeps what games report of how they are played: a folder for each account, in it a file for each installation of the
// game, with a list of events a line. What was reported without an account stands in the folder of nobody.
class Reports {
public:
    // A file that has grown larger than `mostBytes` starts again.
    Reports(const std::filesystem::path& folder, Router& router, std::uintmax_t mostBytes);

    // All that names the player, and what the same installations reported before they had an account.
    void Forget(const std::string& player);

private:
    const std::filesystem::path accounts;
    std::mutex lock;  // the files
};

}  // namespace server
