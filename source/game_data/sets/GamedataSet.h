// How sets of game data and their objects are named, and what a loaded one holds.
#pragma once

#include <string>
#include <vector>

#include "game_data/records/GamedataManifest.h"

namespace brisklane {

struct GamedataIdentifier {
    std::string Game;
    std::string Key;  // the set's key, or a reference that stands for one

    bool IsEmpty() const { return Game.empty() && Key.empty(); }
    std::string Text() const { return Game + "/" + Key; }
    bool operator==(const GamedataIdentifier&) const = default;
};

struct GamedataObjectIdentifier {
    std::string Game;
    std::string Set;   // its key
    std::string Name;  // of the document
    std::string File;
    std::string Hash;  // SHA-1 of the file

    std::string Text() const { return File + "@" + Hash; }
};

struct GamedataSet {
    GamedataIdentifier Identifier;
    GamedataManifest Manifest;

    std::vector<GamedataObjectIdentifier> Objects() const;
    // In this order; ValidationException for a document that it lacks.
    std::vector<GamedataObjectIdentifier> Objects(const std::vector<std::string>& names) const;
};

struct GamedataObject {
    GamedataObjectIdentifier Identifier;
    std::string Content;
};
using GamedataObjects = std::vector<GamedataObject>;

}  // namespace brisklane
