/*
 * Builds a temporary picture object, hands it to `TopHudManager` as the model for the flying
 * items, and then destroys it. Without a popup manager there is no layer to fly on, so `landed` is
 * called at once and the bar doesn't move.
 */
#include "progression/FlyIntoIcon.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/draw/Image.h"
#include "game/popups/PopupManager.h"
#include "meta_shell/TopHudManager.h"
#include "progression/CollectBar.h"

namespace brisklane {

constexpr Vec2 pictureSize{130, 130};

void FlyIntoIcon(const Sprite& picture, int count, const SceneObject& start, const SceneObject& icon, CollectBar& bar,
                 std::function<void()> landed) {
    // Show the items in front of popups, because they may start in one.
    if (!PopupManager::Instance()) return landed();
    SceneObject& layer = PopupManager::Instance()->Object();
    SceneObject& model = SceneObject::Create("Flying", &layer);
    model.SetRect({.size = pictureSize});
    auto& image = model.Add<Image>();
    image.sprite = picture;
    image.keepAspect = true;
    image.catchesTouches = false;
    const int flying = TopHudManager::GetNumberOfAnimatedIteration(count);
    // The reference is weak, because the bar can be gone before an item lands. For a count of 20
    // and 5 flying items, the step is 4; `max` avoids a division by zero when nothing flies.
    const auto advance = [bar = WeakRef(&bar), step = count / std::max(1, flying)] {
        if (bar) bar->Advance(step);
    };
    for (int item = 0; item < flying; ++item) LogInfo("{} - {}", model.name, layer.name);
    TopHudManager::PlayGenericCollectItem(model, std::move(landed), layer, start.WorldPosition(),
                                          icon.WorldRect().Center(), flying, advance);
    model.Destroy();
}

}  // namespace brisklane
