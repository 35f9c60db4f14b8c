#include "meta_shell/CurrencyCounter.h"

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/motion/Flights.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"
#include "game/profile/LocalDataManager.h"
#include "game/rewards/Currencies.h"
#include "game/sound/SoundBase.h"
#include "game/texts/NumberText.h"
#include "game/utilities/Utility.h"
#include "meta_shell/TopHudManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(CurrencyCounter);

constexpr float flightSeconds = 1;
constexpr float swing = 8;  // how far the path bends, in percent of its length

void CurrencyCounter::LateUpdate() {
    const int owned = Player().*CurrencyOf(currency).Owned;
    // The player can spend coins that are still flying here, so this may be negative.
    count->text = NumberText(std::max(0, owned - PendingAmount::Sum(currency)));
}

static float ShorterSide(const SceneObject& object) {
    const Vec2 size = object.WorldRect().size;
    return std::min(size.x, size.y);
}

void CurrencyCounter::Collect(const RewardItem& given, const SceneObject& start, std::function<void()> landed,
                              SceneObject* parent) {
    const int icons = TopHudManager::GetNumberOfAnimatedIteration(given.Amount);
    // Count the rest after the last landing: the division can leave a remainder, and icons can be destroyed on the way.
    const Flights flights([given, landed = std::move(landed)] {
        given.PendingAmount.Land(given.Amount);
        if (landed) landed();
    });
    if (icons <= 0) return;

    const Currency& kind = CurrencyOf(currency);
    const bool unscaled = kind.FliesInPause;
    const Vec2 from = start.WorldPosition();
    const CubicPath path = Util::GetBezierPath(from, TopHudManager::IconOf(Object()).WorldPosition(), swing);
    for (int i = 0; i < icons; ++i) {
        const WeakRef<SceneObject> icon = CreateFromTemplate("home/flying_currency", parent ? parent : &Object());
        if (!icon) return;
        icon->Need<Image>().sprite = kind.SpritePath;
        icon->SetWorldPosition(from);
        // Start at the size of the image from which it comes.
        icon->SetScale(std::max(1.0f, ShorterSide(start) / ShorterSide(*icon)));
        icon->SetActive(i == 0);
        const float delay = iconInterval * static_cast<float>(i);
        const auto arrived = [self = WeakRef(this), icon, sound = kind.Landing, awaited = given.PendingAmount,
                              part = given.Amount / icons] {
            SoundBase::PlayOneShot(sound, 1);
            icon->Destroy();
            awaited.Land(part);
            if (self) TopHudManager::Bump(self->Object());
        };
        if (i > 0)
            Tween::Call(
                *icon, delay, [icon] { icon->SetActive(true); }, unscaled);
        Tween::Scale(*icon, {1, 1}, flightSeconds, {.delay = delay, .unscaled = unscaled});
        Tween::FollowWorld(
            *icon, path, flightSeconds,
            {.ease = Ease::InOutQuad, .delay = delay, .unscaled = unscaled, .end = flights.Add(arrived)});
    }
}

}  // namespace brisklane
