#include "progression/FlyIntoIcon.h"

#include "engine/draw/Image.h"
#include "meta_shell/HomeScreen.h"
#include "meta_shell/TopHudManager.h"

namespace brisklane {

using namespace engine;

namespace {

constexpr Vec2 pictureSize{130, 130};

}  // namespace

void FlyIntoIcon(const Sprite& picture, int count, SceneObject& icon, std::function<void()> landed) {
    if (!HomeScreen::Instance()) return;
    SceneObject& home = HomeScreen::Instance()->Object();
    SceneObject& model = SceneObject::Create("Flying", &home);
    model.SetRect({.size = pictureSize});
    auto& image = model.Add<Image>();
    image.sprite = picture;
    image.keepAspect = true;
    image.catchesTouches = false;
    TopHudManager::PlayGenericCollectItem(model, std::move(landed), home,
                                          HomeScreen::Instance()->ItemCollectionPosition(), icon.WorldRect().Center(),
                                          TopHudManager::GetNumberOfAnimatedIteration(count));
    model.Destroy();
}

}  // namespace brisklane
