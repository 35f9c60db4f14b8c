#pragma once

#include <filesystem>
#include <string>

// Saves facts about this build, for the game and its reports. They come from environment variables:
//
//     BUILD_IDENTIFIER, BUILD_NUMBER
//     BUILD_ENVIRONMENT    "adhoc" or "store"
//     CLIENT_ENVIRONMENT   "development", "prerelease" or "release"
//     IOS_SIGNING          "adhoc", "store" or "enterprise"
//
// Without them, this is a developer's own build.
//
// The release date is SOURCE_DATE_EPOCH, or else the date of the last commit, or else that of the newest file. So
// building the same sources again gives the same date.
void BakeBuildFacts(const std::filesystem::path& content, const std::filesystem::path& output);
