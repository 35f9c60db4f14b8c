#pragma once

#include <filesystem>
#include <string>
#include <vector>

// Synthesises the sound recipes under content/sounds/ into sound files, only those that changed.
void BakeSounds(const std::filesystem::path& content, const std::filesystem::path& output);

// Prints how loud the named sounds are, as they are baked: all of each, and what a phone's speaker gives of it.
void MeasureSounds(const std::filesystem::path& content, const std::vector<std::string>& names);
