/*
 * Writes the local player's name, level and total stars into three labels, afresh on each call of
 * UpdateUI.
 */
#include "social/boards/GARankPanel.h"

#include "engine/scene/Describe.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(GARankPanel);

void GARankPanel::UpdateUI() {
    const UserData& player = Player();
    playerNameText->text = player.PlayerName;
    levelText->text = std::to_string(player.CurrentMatchThreeLevel);
    starsText->text = std::to_string(player.TotalStars);
}

}  // namespace brisklane
