#include "board/generation/PowerupSeeder.h"

namespace brisklane {

void PowerupSeeder::SetupPowerupTypesList() {}
void PowerupSeeder::SetupPowerupPatternTypesList() {}
void PowerupSeeder::UpdatePowerupPatternCounts() {}
void PowerupSeeder::ClearPwupPatternCounts() {}
bool PowerupSeeder::TryGenPowerup(Item&, int&) { return false; }
bool PowerupSeeder::TryGenPowerupPattern(Item&, int&) { return false; }
bool PowerupSeeder::IsWithinPowerupLimits() const { return false; }
bool PowerupSeeder::IsWithinPatternLimits() const { return false; }
void PowerupSeeder::UpdateOnPowerupsGenerated(ItemsTypes, Vec2) {}

}  // namespace brisklane
