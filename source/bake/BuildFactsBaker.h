#pragma once

#include <filesystem>
#include <string>

// Writes down how this build is made, for the game and its reports. What starts the build says it by environment
// variables: BUILD_IDENTIFIER and BUILD_NUMBER; BUILD_ENVIRONMENT, which is "adhoc" or "store"; CLIENT_ENVIRONMENT,
// which is "development", "prerelease" or "release"; IOS_SIGNING, which is "adhoc", "store" or "enterprise". Without
// them it is a developer's own build.
//
// The date of the release is SOURCE_DATE_EPOCH, else that of the last commit, else that of the newest file: building
// the same sources again gives the same date.
void BakeBuildFacts(const std::filesystem::path& content, const std::filesystem::path& output);
