#include "board/panel/Scenery.h"

#include "board/LevelManager.h"
#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(Scenery);

void Scenery::Wake() {
    LevelManager::OnEnterGame.Add(this, [this] { Show(LevelManager::Instance()->currentLevel); });
}

void Scenery::Show(int level) {
    if (places.empty()) return;
    const auto stretch = static_cast<std::size_t>(std::max(level - 1, 0) / levelsEach);
    picture->sprite = places[stretch % places.size()];
}

}  // namespace brisklane
