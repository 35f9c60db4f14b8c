#pragma once

#include <string_view>

#include "board/BoardTypes.h"

namespace brisklane {

// The level's sounds by the name of their clip. At most `maxConcurrent` of a clip play at once; 0 for no limit.
void PlaySound(std::string_view clip, int maxConcurrent = 0, float delay = 0);
void PlayLoop(std::string_view clip, float duration);
// The music's clips by their place: 0 for the level, 1 for the bonus phase.
void PlayMusic(int clip);
void PlayComboSound(int combo);
void PlaySquareDestroySound(SquareTypes type, int layerIndx);

}  // namespace brisklane
