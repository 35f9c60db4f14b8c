#include "progression/FlyIntoIcon.h"

#include "engine/draw/Image.h"
#include "game/popups/PopupManager.h"
#include "meta_shell/TopHudManager.h"

namespace brisklane {

using namespace engine;

namespace {

constexpr Vec2 pictureSize{130, 130};

}  // namespace

void FlyIntoIcon(const Sprite& picture, int count, const SceneObject& start, const SceneObject& icon,
                 std::function<void()> landed) {
    // In front of popups: one may be where they come from.
    if (!PopupManager::Instance()) return landed();
    SceneObject& layer = PopupManager::Instance()->Object();
    SceneObject& model = SceneObject::Create("Flying", &layer);
    model.SetRect({.size = pictureSize});
    auto& image = model.Add<Image>();
    image.sprite = picture;
    image.keepAspect = true;
    image.catchesTouches = false;
    TopHudManager::PlayGenericCollectItem(model, std::move(landed), layer, start.WorldPosition(),
                                          icon.WorldRect().Center(),
                                          TopHudManager::GetNumberOfAnimatedIteration(count));
    model.Destroy();
}

}  // namespace brisklane
