/*
 * Keeps edited levels as one text file each, and a preference that decides whether `Find` returns
 * them. `Store` writes the file whatever the preference says.
 */
#include "game/profile/EditedLevels.h"

#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"

namespace brisklane {

using namespace engine;

namespace {

constexpr const char* enabledKey = "PlayEditedLevels";

// The name may contain a folder: "levels/12" becomes "edited/levels/12.txt".
std::filesystem::path FileOf(const std::string& level) { return DataFolder::Root() / "edited" / (level + ".txt"); }

}  // namespace

void EditedLevels::SetEnabled(bool enabled) { Preferences::SetInt(enabledKey, enabled); }

std::optional<std::string> EditedLevels::Find(const std::string& level) {
    return Preferences::GetInt(enabledKey) == 0 ? std::nullopt : ReadFile(FileOf(level));
}

void EditedLevels::Store(const std::string& level, const std::string& text) { ReplaceFile(FileOf(level), text); }

}  // namespace brisklane
