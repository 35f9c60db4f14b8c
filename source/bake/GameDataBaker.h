#pragma once

#include <filesystem>

// Makes the packaged set of game data from the baked configuration documents: pylon/gamedata holds the documents and
// their manifest, pylon/client/manifest.json names the set. The same documents always make the same set.
void BakeGameData(const std::filesystem::path& output);
