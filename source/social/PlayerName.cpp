/*
 * Shows a name in one of two labels and empties the other, so a reused table row keeps no old
 * name.
 */
#include "social/PlayerName.h"

#include "engine/scene/Describe.h"
#include "progression/season_pass/BattlePassManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(PlayerName);

void PlayerName::Show(const std::string& name, const std::string& battlePassId) {
    // An empty id is never golden, even if the manager's event id is empty too.
    const bool isGolden = !battlePassId.empty() && battlePassId == BattlePassManager::Instance().EventId();
    golden->text = isGolden ? name : "";
    plain->text = isGolden ? "" : name;
}

}  // namespace brisklane
