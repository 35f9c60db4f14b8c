#pragma once

#include <filesystem>

// Copies the game's font from the system's fonts.
void BakeFonts(const std::filesystem::path& output);
