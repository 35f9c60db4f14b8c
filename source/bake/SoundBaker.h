#pragma once

#include <filesystem>
#include <string>
#include <vector>

// Creates sound files from the recipes in content/sounds/, but only those that have changed.
void BakeSounds(const std::filesystem::path& content, const std::filesystem::path& output);

// Prints the loudness of these sounds as they are baked: once for the whole sound, and once for the part that a phone's
// speaker can play.
void MeasureSounds(const std::filesystem::path& content, const std::vector<std::string>& names);
