#pragma once

#include <filesystem>

// Synthesises the sound recipes under content/sounds/ into sound files, only those that changed.
void BakeSounds(const std::filesystem::path& content, const std::filesystem::path& output);
