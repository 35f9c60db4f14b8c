#include "board/propellers/Propeller.h"

#include "board/LevelManager.h"
#include "board/blasts/BlastEffects.h"
#include "board/blasts/GameFieldAnim.h"
#include "board/blasts/PowerupBlasts.h"
#include "board/propellers/PropellerManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/motion/Curve.h"
#include "engine/motion/Figure.h"
#include "engine/motion/Particles.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

namespace {

// In seconds.
constexpr float animT = 1;
constexpr float offsetKeyT = 0.7f;
constexpr float shakeDelay = 0.1f;
// The detour of the first flight, to each side, and how much it grows there.
constexpr Vec2 detour{1, 0.5f};
constexpr float leastGrowth = 0.2f;
constexpr float mostGrowth = 0.5f;

const char* AnimationOf(ItemsTypes carried) {
    switch (carried) {
        case ItemsTypes::VERTICAL_STRIPPED:
            return "propeller_v_rocket_combo";
        case ItemsTypes::HORIZONTAL_STRIPPED:
            return "propeller_h_rocket_combo";
        case ItemsTypes::EXPLOSIVE:
            return "propeller_bomb_combo";
        default:
            return "propeller_travel";
    }
}

LevelManager& Level() { return *LevelManager::Instance(); }

}  // namespace

void Propeller::HitTarget(Square& target, Square& source, ItemsTypes itemsType, float delay) {
    inTheAir.emplace(*Level().ledger, Work::Propeller, "a propeller flies");
    sourceSq = &source;
    Aim(target, itemsType);
    Show();
    StartRoutine(Fly(delay, animT, true));
}

void Propeller::HitTarget(Square& target, ItemsTypes itemsType) {
    StopRoutines();
    Aim(target, itemsType);
    StartRoutine(Fly(0, offsetKeyT, false));
}

void Propeller::Aim(Square& target, ItemsTypes itemsType) {
    TargetSq = &target;
    ItemsType = itemsType;
    possibleTargetItem = target.item;
}

void Propeller::Show() {
    if (!Level().IsSeen()) return;
    const Ref<SceneObject> picture = CreateFromTemplate("effects/propeller", &Object());
    if (!picture) return;
    Particles::PlayAll(*picture);
    if (auto* figure = picture->GetInChildren<Figure>()) {
        const std::string animation = AnimationOf(ItemsType);
        figure->Play(animation + "_start");
        figure->Queue(animation, true);
    }
}

void Propeller::Update() {
    const Item* item = possibleTargetItem.Get();
    if (item && item->square && item->square != TargetSq) HitTarget(*item->square, ItemsType);
}

struct Propeller::Way {
    Curve x, y, growth;
};

Routine Propeller::Fly(float delay, float seconds, bool first) {
    if (delay > 0) co_await Seconds(delay);
    if (Level().IsSeen()) {
        Random& random = Random::Effects();
        const Vec2 from = Object().WorldPosition(), to = TargetSq->Position();
        Way way{
            {{0, from.x}, {seconds, to.x}}, {{0, from.y}, {seconds, to.y}}, {{0, Object().Scale().x}, {seconds, 1}}};
        if (first) {
            way.x.Add(offsetKeyT, from.x + random.Range(-detour.x, detour.x));
            way.y.Add(offsetKeyT, from.y + random.Range(-detour.y, detour.y));
            way.growth.Add(offsetKeyT, 1 + random.Range(leastGrowth, mostGrowth));
        }
        const double begun = Clock::GameTime();
        for (float time = 0; time < seconds; time = static_cast<float>(Clock::GameTime() - begun)) {
            Object().SetWorldPosition({way.x.At(time), way.y.At(time)});
            Object().SetScale(way.growth.At(time));
            co_await NextFrame();
        }
    } else {
        co_await Seconds(seconds);
    }
    // Whatever its hit does to others on their way there, this one has arrived.
    inTheAir.reset();
    Level().propellers->OnPropellerDestroy(*this);
    try {
        Hit();
    } catch (...) {
        LogCaught("the hit of a propeller");
    }
    Object().Destroy();
}

void Propeller::Hit() {
    LevelManager& level = Level();
    Square& target = *TargetSq;
    // What stands there now may have come after a hit of the same move.
    target.ClearLastHitMoveID();
    switch (ItemsType) {
        case ItemsTypes::HORIZONTAL_STRIPPED:
        case ItemsTypes::VERTICAL_STRIPPED:
            level.blasts->BlastLines(target, ItemsType == ItemsTypes::HORIZONTAL_STRIPPED, 0, false);
            break;
        case ItemsTypes::EXPLOSIVE:
            level.effects->ShowExplosion(target.Position(), ItemsType);
            level.blasts->BlastArea(target, false);
            level.fieldAnim->ShakeGrid(ItemsTypes::EXPLOSIVE, shakeDelay);
            break;
        default:
            SoundBase::PlayOneShot(&SoundBase::destroyFirecracker, 1);
            level.effects->PlayEffect("propeller_hit", target.Position());
            // It is here: an earlier blast that only passed has nothing to say about when the piece breaks.
            if (target.item) target.item->destroyDelay = 0;
            level.blasts->Hit(target, *sourceSq, eBlastType::Propeller);
    }
}

}  // namespace brisklane
