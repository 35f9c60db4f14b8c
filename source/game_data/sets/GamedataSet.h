#pragma once

#include <string>
#include <vector>

#include "game_data/records/GamedataManifest.h"

namespace brisklane {

struct GamedataIdentifier {
    std::string Game;
    std::string Key;  // the key of the set, or a reference to it

    bool IsEmpty() const { return Game.empty() && Key.empty(); }
    std::string Text() const { return Game + "/" + Key; }
    bool operator==(const GamedataIdentifier&) const = default;
};

struct GamedataObjectIdentifier {
    std::string Game;
    std::string Set;   // the key of the set
    std::string Name;  // the name of the document
    std::string File;
    std::string Hash;  // SHA-1 of the file

    std::string Text() const { return File + "@" + Hash; }
};

struct GamedataSet {
    GamedataIdentifier Identifier;
    GamedataManifest Manifest;

    std::vector<GamedataObjectIdentifier> Objects() const;
    // Returns the objects in the order of `names`. Throws ValidationException if the set doesn't contain one of them.
    std::vector<GamedataObjectIdentifier> Objects(const std::vector<std::string>& names) const;
};

struct GamedataObject {
    GamedataObjectIdentifier Identifier;
    std::string Content;
};
using GamedataObjects = std::vector<GamedataObject>;

}  // namespace brisklane
