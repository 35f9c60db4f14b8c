#pragma once

#include <filesystem>

// Creates a bundle from each folder in content/bundles/. SVG files become images. JSON files, written like those in
// content/texts/, become language tables. The name of a bundle contains a hash of its contents, so that players
// download it again when it changes. The address of the season pass bundle is written into its configuration document.
void BakeBundles(const std::filesystem::path& content, const std::filesystem::path& output);
