#pragma once

#include <filesystem>
#include <mutex>
#include <string>
#include <vector>

#include "server/framework/Router.h"

namespace server {

// Stores analytics events: "2026-03/ACCOUNT/INSTALLATION.jsonl" in the folder contains those that an installation of
// the game has sent for an account in a month. Each line is a list of events. Both names are hashes. Events of an
// account's 21st and further installations are in "ACCOUNT/ACCOUNT.jsonl". Events without an account are in "nobody".
// Earlier releases stored all months in "accounts".
class Reports {
public:
    // A game's own server doesn't start new files. It deletes large ones, to save space on the player's disk.
    Reports(const std::filesystem::path& folder, Router& router, bool isShared);

    // Deletes the player's events, and those that the same installations sent without an account. Ignores the player's
    // events from then on.
    void Forget(const std::string& player);
    // True if events of this player are stored. Always false without an id.
    bool Has(const std::string& player);
    // Returns the lines with the events that `Forget` would delete for each of these players.
    std::vector<std::string> Find(const std::vector<std::string>& players);

private:
    // Returns the files and folders that `Forget` deletes.
    std::vector<std::filesystem::path> PathsOf(const std::vector<std::string>& players) const;
    std::vector<std::filesystem::path> Months() const;

    const std::filesystem::path folder;
    std::mutex lock;  // guards the files
};

}  // namespace server
