#pragma once

#include <filesystem>
#include <string>

// Throws std::runtime_error when the file can't be read.
std::string ReadWhole(const std::filesystem::path& file);

// Games and other builds of this checkout may be reading the content: a file is replaced whole, and only when its bytes
// have changed.
void WriteWhole(const std::filesystem::path& file, const std::string& bytes);

// Whether this run has made the file, be it changed or as before.
bool IsMade(const std::filesystem::path& file);
