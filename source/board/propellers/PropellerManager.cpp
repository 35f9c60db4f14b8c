#include "board/propellers/PropellerManager.h"

#include "board/LevelManager.h"
#include "board/blasts/BlastEffects.h"
#include "board/blasts/PowerupBlasts.h"
#include "board/goals/Goals.h"
#include "board/moves/MoveCycle.h"
#include "board/pieces/DrawOrder.h"
#include "board/pieces/PieceLook.h"
#include "engine/motion/Particles.h"
#include "engine/motion/Tween.h"
#include "game/utilities/Util.h"

namespace brisklane {

namespace {

constexpr float flightTime = 0.8f;
// Of the way's length, in percent.
constexpr float bend = 25;

// Ends with its flight, whatever ends that: the board waits for all of them.
struct Landing {
    Ref<SceneObject> propeller;
    ~Landing() {
        if (propeller) propeller->Destroy();
    }
};

void Arrive(LevelManager& level, Square& target, ItemsTypes carried) {
    PowerupBlasts& blasts = *level.blasts;
    // What stands there now may have come after a hit of the same move.
    target.ClearLastHitMoveID();
    switch (carried) {
        case ItemsTypes::HORIZONTAL_STRIPPED:
        case ItemsTypes::VERTICAL_STRIPPED:
            blasts.BlastLines(target, carried == ItemsTypes::HORIZONTAL_STRIPPED, 0, false);
            break;
        case ItemsTypes::EXPLOSIVE:
            level.effects->ShowExplosion(target.Position(), carried);
            blasts.BlastArea(target, false);
            break;
        default:
            level.effects->PlayEffect("propeller_hit", target.Position());
            blasts.Hit(target, target, eBlastType::Propeller);
    }
}

Routine Fly(LevelManager& level, Ref<SceneObject> propeller, Ref<Square> target, float delay, ItemsTypes carried) {
    const Landing landing{propeller};
    if (delay > 0) co_await Seconds(delay);
    const Vec2 from = propeller->WorldPosition(), to = target->Position();
    if (level.IsSeen() && from != to)
        Tween::FollowWorld(*propeller, Util::GetBezierPathOnesideCurve(from, to, bend, to.x < from.x), flightTime,
                           {.ease = Ease::InOutQuad});
    co_await Seconds(flightTime);
    while (!level.moves->IsAllItemsFallDown()) co_await EndOfFrame();
    Arrive(level, *target, carried);
}

}  // namespace

void PropellerManager::CreatePropeller(Square*, Vec2 place, float delay, ItemsTypes carried) {
    std::erase_if(activePropellers, [](const Propeller& one) { return !one.object; });
    Square* target = ChooseTarget();
    if (!target) return;
    SceneObject& propeller = SceneObject::Create("Propeller", level.GameField.Get());
    propeller.SetWorldPosition(place);
    if (level.IsSeen()) {
        if (const Ref<SceneObject> picture = CreateFromTemplate("effects/propeller", &propeller))
            Particles::PlayAll(*picture);
        if (carried != ItemsTypes::PROPELLER)
            if (const Ref<SceneObject> load = CreateFromTemplate("board/piece", &propeller)) {
                load->Get<PieceLook>()->Show(carried, -1);
                load->Get<PieceLook>()->Raise(orderFlying);
            }
    }
    activePropellers.push_back({&propeller, target});
    level.StartOnBoard(Fly(level, &propeller, target, delay, carried));
}

bool PropellerManager::IsAnyPropellerActive() const {
    return std::ranges::any_of(activePropellers, [](const Propeller& one) { return one.object.Get() != nullptr; });
}

// A cell that serves an open goal, or else one with an obstacle, or else any piece. Each is flown to once.
Square* PropellerManager::ChooseTarget() const {
    std::vector<Square*> goals, obstacles, pieces;
    for (Square* square : level.GetSquaresArray()) {
        if (square->IsNone() ||
            std::ranges::find(activePropellers, square, &Propeller::target) != activePropellers.end())
            continue;
        const Item* item = square->item.Get();
        if (level.goals->HasTarget(*square))
            goals.push_back(square);
        else if (square->IsHaveDestroybleObstacle())
            obstacles.push_back(square);
        else if (item && item->currentType == ItemsTypes::NONE && !item->Destroying())
            pieces.push_back(square);
    }
    for (const auto* choice : {&goals, &obstacles, &pieces})
        if (!choice->empty()) return (*choice)[Random::Rules().Range(0, static_cast<int>(choice->size()))];
    return nullptr;
}

}  // namespace brisklane
