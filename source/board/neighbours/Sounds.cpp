#include "board/neighbours/Sounds.h"

namespace brisklane {

// Silent until the game's sound player stands.
void PlaySound(std::string_view, int, float) {}
void PlayLoop(std::string_view, float) {}
void PlayMusic(int) {}
void PlayComboSound(int) {}
void PlaySquareDestroySound(SquareTypes, int) {}

}  // namespace brisklane
