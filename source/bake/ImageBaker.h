#pragma once

#include <filesystem>

// Draws the SVG files in content/art/, and packs each folder into an atlas with a list of its sprites. Files in
// content/media/ become one PNG each. Draws only files that have changed.
void BakeImages(const std::filesystem::path& content, const std::filesystem::path& output);

// Draws an SVG file as a PNG, unless the PNG is newer.
void DrawImage(const std::filesystem::path& svg, const std::filesystem::path& png);
