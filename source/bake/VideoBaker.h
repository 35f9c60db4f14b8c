#pragma once

#include <filesystem>

// Creates an Ogg Theora video from each animated SVG file in content/videos/, but only from those that have changed.
// Copies Ogg Theora videos unchanged.
void BakeVideos(const std::filesystem::path& content, const std::filesystem::path& output);
