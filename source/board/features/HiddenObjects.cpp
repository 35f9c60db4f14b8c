#include "board/features/HiddenObjects.h"

namespace brisklane {

void HiddenObjectManager::LoadHiddenObjects() {}
void HiddenObjectManager::CreatePictures() {}
bool HiddenObjectManager::CheckIfHiddenObjectsRevealed() { return false; }
bool HiddenObjectManager::HasHiddenObjectBelow(const Square&) const { return false; }
float HiddenObjectManager::GetPartialCompletion() const { return 0; }

}  // namespace brisklane
