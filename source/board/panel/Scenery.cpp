#include "board/panel/Scenery.h"

#include "board/LevelManager.h"
#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"

namespace brisklane {

DESCRIBE_COMPONENT(Scenery);

void Scenery::Wake() {
    LevelManager::OnEnterGame.Add(this, [this] { Show(LevelManager::Instance()->currentLevel); });
}

void Scenery::Show(int level) {
    if (MetaIngameDataBridge::Instance().CurrentModeType == eGameMode::LEAGUE_PROGRESSION && leaguePlace) {
        picture->sprite = leaguePlace;
        return;
    }
    if (places.empty()) return;
    const auto stretch = static_cast<std::size_t>(std::max(level - 1, 0) / levelsEach);
    picture->sprite = places[stretch % places.size()];
}

}  // namespace brisklane
