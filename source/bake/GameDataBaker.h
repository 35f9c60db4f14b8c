#pragma once

#include <filesystem>

// Creates the game data that ships with the game from the baked configuration documents. pylon/gamedata contains the
// documents and their manifest. pylon/client/manifest.json contains the hash of that manifest. The result only
// depends on the documents.
void BakeGameData(const std::filesystem::path& output);
