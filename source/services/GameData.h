#pragma once

#include <filesystem>
#include <optional>
#include <string>

#include "services/frame/Router.h"

namespace services {

// The game's configuration documents, levels and other files that were published after it was built. All lie in one
// folder, every version of a file under its own address; a reference names the set that is current:
//
//     sets/KEY/manifest.json     what belongs to the set; KEY is the SHA-1 of this file
//     sets/KEY/MISCELLANEOUS_CONFIG.json ...
//     files/SHA-1/levels.bundle  whatever documents point to
//     references/default         KEY, for players of no experiment; others bear its variant's name
//
// Before anything is published, players get the set that the game was built with.
class GameData {
public:
    explicit GameData(std::filesystem::path folder) : folder(std::move(folder)) {}
    void AddRoutes(Router& router) const;

    // Makes a set of the documents (*.json) of a folder and all that the game was built with and the folder lacks.
    // Texts in its levels/ and stages/, and the files of season_pass/, go into bundles that the documents point to.
    // Players of the variant get it at their next start, and the files from the host. Answers the set's key.
    std::string Publish(const std::filesystem::path& from, const std::string& variant, const std::string& host) const;

    // A document as the players of no experiment have it: one that can't be read gives way to the built-in one.
    Value::Map Document(const std::string& name) const;

private:
    Answer ClientManifest(const Request& request, const std::string& variant) const;
    Answer File(const std::string& set, const std::string& name) const;

    const std::filesystem::path folder;
};

}  // namespace services
