#pragma once

#include <filesystem>
#include <string>

// Throws std::runtime_error if the file can't be read.
std::string ReadWholeFile(const std::filesystem::path& file);
// Like `ReadWholeFile`, but also throws if the file is not well-formed, has a key twice, or is a drawing with an
// invalid colour or reference.
std::string ReadValidFile(const std::filesystem::path& file);

// Also true for files that a power cut has left empty.
bool IsMissing(const std::filesystem::path& file);

// Replaces the whole file, and only if its contents have changed. Games and other builds of this checkout may be
// reading it. Several threads may write files at the same time.
void WriteIfChanged(const std::filesystem::path& file, const std::string& bytes);

// True if this run has created the file or left it unchanged.
bool IsBaked(const std::filesystem::path& file);
