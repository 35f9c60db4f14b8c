#include "board/features/TiledRegions.h"

namespace brisklane {

void TiledRegions::GenerateRegions() {}
void TiledRegions::OnBlockDestroyed(Square&) {}
void TiledRegions::OnBlockCreated(Square&) {}

}  // namespace brisklane
