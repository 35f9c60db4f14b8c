#include "board/features/Portals.h"

namespace brisklane {

void PortalManager::LoadPortals() {}
void PortalManager::CreatePictures() {}
void PortalManager::ShowPass(const Square&) {}

}  // namespace brisklane
