/*
 * Flies one propeller to a cell and sets off its hit there. The first HitTarget aims it, builds
 * its image and starts Fly, which plays a path from CreateFlightPath, counts down fixed steps and
 * then calls Hit. The second HitTarget replaces that flight from wherever the propeller is, either
 * because Fly sees that its piece has moved or because PropellerManager redirects it. Aim sets
 * TargetSq, ItemsType and possibleTargetItem together, while sourceSq and inTheAir keep what the
 * first launch gave them through all later flights.
 */
#include "board/propellers/Propeller.h"

#include "board/LevelManager.h"
#include "board/PowerupKinds.h"
#include "board/blasts/PowerupBlasts.h"
#include "board/effects/BoardCues.h"
#include "board/effects/Show.h"
#include "board/propellers/PropellerManager.h"
#include "engine/core/FixedTime.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/motion/Curve.h"
#include "engine/motion/Particles.h"
#include "engine/motion/Skeleton.h"

namespace brisklane {

namespace {

// In seconds.
constexpr float animT = 1;
constexpr float offsetKeyT = 0.7f;
// How far the first flight deviates to each side, and how much larger the propeller gets on the way.
constexpr Vec2 detour{1, 0.5f};
constexpr float minGrowth = 0.2f;
constexpr float maxGrowth = 0.5f;

std::string AnimationOf(ItemsTypes carried) {
    const PowerupKind* kind = FindPowerup(carried);
    return kind && kind->sufficientReach > 0 ? fmt::format("propeller_{}_combo", kind->look) : "propeller_travel";
}

}  // namespace

void Propeller::HitTarget(Square& target, Square& source, ItemsTypes itemsType, float delay) {
    inTheAir.emplace(*Level().activity, Work::Propeller, "a propeller is in the air");
    sourceSq = &source;
    Aim(target, itemsType);
    // Needs Aim first, because the animation depends on ItemsType.
    CreateImage();
    FixedTime::Start(&Object(), Fly(delay, animT, true));
}

void Propeller::HitTarget(Square& target, ItemsTypes itemsType) {
    // Ends the old Fly, which would otherwise land as well and hit a second time. A Fly that still
    // waits for its delay is stopped too, so the propeller then leaves at once.
    StopRoutines();
    Aim(target, itemsType);
    FixedTime::Start(&Object(), Fly(0, offsetKeyT, false));
}

void Propeller::Aim(Square& target, ItemsTypes itemsType) {
    TargetSq = &target;
    ItemsType = itemsType;
    possibleTargetItem = target.item;
}

void Propeller::CreateImage() {
    if (!Level().IsRendered()) return;
    const WeakRef<SceneObject> image = CreateFromTemplate("effects/propeller", &Object());
    if (!image) return;
    Particles::PlayAll(*image);
    if (auto* figure = image->GetInChildren<Skeleton>()) {
        const std::string animation = AnimationOf(ItemsType);
        figure->Play(animation + "_start");
        figure->Queue(animation, true);
    }
}

std::function<void(float)> Propeller::CreateFlightPath(float seconds, bool first) {
    Random& random = Random::Effects();
    const Vec2 from = Object().WorldPosition(), to = TargetSq->Position();
    Curve x{{0, from.x}, {seconds, to.x}}, y{{0, from.y}, {seconds, to.y}},
        growth{{0, Object().Scale().x}, {seconds, 1}};
    if (first) {
        // The detour is measured from the start, not along the way: from x = 3, the key at 0.7 s
        // lies between 2 and 4, so a distant target is mostly approached in the last 0.3 s.
        x.Add(offsetKeyT, from.x + random.Range(-detour.x, detour.x));
        y.Add(offsetKeyT, from.y + random.Range(-detour.y, detour.y));
        growth.Add(offsetKeyT, 1 + random.Range(minGrowth, maxGrowth));
    }
    return [=, this](float time) {
        Object().SetWorldPosition({x.At(time), y.At(time)});
        Object().SetScale(growth.At(time));
    };
}

Routine Propeller::Fly(float delay, float seconds, bool first) {
    if (delay > 0) co_await Seconds(delay);
    {
        const Show show(Level(), CreateFlightPath(seconds, first));
        for (long left = FixedTime::StepsIn(seconds); left > 0; --left) {
            co_await NextFrame();
            // Follow the piece if it has moved to another cell.
            const Item* item = possibleTargetItem.Get();
            // If the piece is gone or has no cell, the aim stays as it is and the propeller flies
            // on to the old cell.
            if (!item || !item->square || item->square == TargetSq) continue;
            // This starts another Fly, which will do the hit, so the current one must return at
            // once.
            HitTarget(*item->square, ItemsType);
            co_return;
        }
    }
    // Remove this propeller from the list first, because its hit may redirect the others.
    inTheAir.reset();
    Level().propellers->OnPropellerDestroy(*this);
    // An exception ends here, so that the object is still destroyed below.
    try {
        Hit();
    } catch (...) {
        LogCurrentException("hitting the target of a propeller");
    }
    Object().Destroy();
}

void Propeller::Hit() {
    LevelManager& level = Level();
    Square& target = *TargetSq;
    // The piece there may be new, so forget earlier hits of the same move.
    target.ClearLastHitMoveID();
    if (ItemsType != ItemsTypes::PROPELLER) return level.blasts->FireCarried(target, ItemsType);
    level.cues->Play(BoardCue::PropellerArrives, target.Position());
    // Distance 0, because the propeller itself has travelled to the target.
    level.blasts->HitFrom(0, target, *sourceSq, eBlastType::Propeller);
}

}  // namespace brisklane
