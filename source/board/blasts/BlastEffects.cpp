#include "board/blasts/BlastEffects.h"

namespace brisklane {

const BlastData* BlastEffects::GetBlastDataFromType(eBlastType) const { return nullptr; }
void BlastEffects::ShowBreak(Vec2, int) {}
void BlastEffects::ShowReplace(Vec2) {}
void BlastEffects::ShowExplosion(Vec2, ItemsTypes) {}
void BlastEffects::StrippedShow(Vec2, bool) {}

}  // namespace brisklane
