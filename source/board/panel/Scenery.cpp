/*
 * Picks the sprite behind the board anew whenever the game is entered, from the game mode and the
 * current level.
 */
#include "board/LevelManager.h"
#include "engine/draw/Image.h"
#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"

namespace brisklane {

// The background behind the board. It changes every `levelsEach` levels, and the league has its own.
class Scenery : public Component {
public:
    WeakRef<Image> picture;
    std::vector<Sprite> places;
    Sprite leaguePlace;
    int levelsEach = 10;

    void Wake() override;

private:
    void Show(int level);
};
BOOST_DESCRIBE_STRUCT(Scenery, (Component), (picture, places, leaguePlace, levelsEach))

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
    // Levels below 1 count as level 1, so the cast never sees a negative number. With 10 levels
    // each, levels 1 to 10 give 0 and level 11 gives 1. The modulo below starts again with the
    // first place after the last one.
    const auto stretch = static_cast<std::size_t>(std::max(level - 1, 0) / levelsEach);
    picture->sprite = places[stretch % places.size()];
}

}  // namespace brisklane
