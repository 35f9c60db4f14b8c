#pragma once

#include <filesystem>

// Copies the game's font from where the system keeps it.
void BakeFonts(const std::filesystem::path& output);
