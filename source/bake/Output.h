#pragma once

#include <filesystem>
#include <string>

// Throws std::runtime_error if the file can't be read.
std::string ReadWhole(const std::filesystem::path& file);

// Replaces the whole file, and only if its contents have changed. Games and other builds of this checkout may be
// reading it.
void WriteWhole(const std::filesystem::path& file, const std::string& bytes);

// True if this run has created the file or left it unchanged.
bool IsMade(const std::filesystem::path& file);
