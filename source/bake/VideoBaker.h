#pragma once

#include <filesystem>

// Draws the moving pictures under content/films/, each SVG file as an Ogg Theora file. Only what changed is drawn
// again.
void BakeVideos(const std::filesystem::path& content, const std::filesystem::path& output);
