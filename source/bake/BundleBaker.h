#pragma once

#include <filesystem>

// Makes a bundle of each folder under content/bundles/: its SVG files become pictures, its JSON files, written like
// those under content/texts/, language tables. What is in it is part of its name, so that players who hold an older one
// fetch it anew; the season pass's document gets its address.
void BakeBundles(const std::filesystem::path& content, const std::filesystem::path& output);
