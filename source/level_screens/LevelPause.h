#pragma once

#include <memory>

namespace brisklane {

// A level stands still until the last copy of its pause is gone. Whatever covers the board keeps one: so the level
// neither plays on behind it nor stays frozen after it.
using LevelPause = std::shared_ptr<const struct Standstill>;

// None when no level is played now.
LevelPause PauseLevel();

// Gives the level up, and offers another try. It is not played on, whoever still keeps a pause.
void LeaveLevel();

}  // namespace brisklane
