#pragma once

#include "engine/scene/Component.h"
#include "game/BoostType.h"

namespace brisklane {

using namespace engine;

class CountDownTimer;

// A booster that can be taken into a level. A tap selects it, puts it back, or offers to buy some if the player has
// none.
class BoosterCell : public Component {
public:
    enum class Stock { Locked, Infinite, None, Some };

    void Show(BoostType booster);
    BoostType Kind() const { return kind; }
    Stock GetStock() const { return stock; }
    // Selects the booster as an ad's reward, no matter how many the player owns.
    void SelectFree();

    void OnPressed();
    void Wake() override;

    WeakRef<Image> icon;
    WeakRef<SceneObject> badge;
    WeakRef<Label> count;
    WeakRef<SceneObject> buy;
    WeakRef<SceneObject> selected;
    WeakRef<SceneObject> free;
    WeakRef<SceneObject> cover;
    WeakRef<Label> unlockLevel;
    WeakRef<SceneObject> infinite;
    WeakRef<CountDownTimer> timeLeft;

private:
    void Refresh();
    void Toggle();
    void Buy();
    void TakeInfinite();

    BoostType kind = BoostType::None;
    Stock stock = Stock::Locked;
};
BOOST_DESCRIBE_STRUCT(BoosterCell, (Component),
                      (icon, badge, count, buy, selected, free, cover, unlockLevel, infinite, timeLeft, OnPressed))

}  // namespace brisklane
