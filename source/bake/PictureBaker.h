#pragma once

#include <filesystem>

// Draws the SVG files under content/art/ and packs each folder into an atlas with an index of its sprites.
// Those under content/media/ and content/remote/ become a PNG each. Only what changed since the last run is drawn
// again.
void BakePictures(const std::filesystem::path& content, const std::filesystem::path& output);

// Draws one SVG file as a PNG, unless that is newer.
void DrawPicture(const std::filesystem::path& svg, const std::filesystem::path& png);
