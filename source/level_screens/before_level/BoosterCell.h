#pragma once

#include "engine/scene/Component.h"
#include "game/BoostType.h"

namespace brisklane {

using namespace engine;

class CountDownTimer;

// One booster that can be taken into a level. A tap chooses it or puts it back; where none is left it sells some.
class BoosterCell : public Component {
public:
    enum class Stock { Locked, Infinite, None, Some };

    void Show(BoostType booster);
    BoostType Kind() const { return kind; }
    Stock GetStock() const { return stock; }
    // Won by an advert: it comes along whatever the player owns.
    void WinFree();

    void OnPressed();
    void Wake() override;

    WeakRef<Image> icon;
    WeakRef<SceneObject> badge;
    WeakRef<Label> count;
    // Stands in place of the count: more can be bought.
    WeakRef<SceneObject> buy;
    WeakRef<SceneObject> selected;
    WeakRef<SceneObject> free;
    WeakRef<SceneObject> cover;
    WeakRef<Label> unlockLevel;
    // Seen on a booster that costs nothing for a while.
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
