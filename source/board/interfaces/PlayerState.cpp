/*
 * Reads the level number from the stored preferences, where 0 or less becomes 1, and level texts
 * from the game's content.
 */
#include "board/interfaces/PlayerState.h"

#include <algorithm>
#include <fmt/core.h>

#include "engine/core/Content.h"
#include "engine/data/Preferences.h"

namespace brisklane {

int PlayerState::CurrentLevel() { return std::max(1, engine::Preferences::GetInt("OpenLevel")); }

std::optional<std::string> PlayerState::GetLevelText(int level) {
    return engine::Content::Read(fmt::format("levels/{}.txt", level));
}

}  // namespace brisklane
