/*
 * Counts moves for each belt, and shifts the pieces of a belt by one cell once it is due and its
 * cells can move. `LoadConveyors` comes first, then `CreateImages`; after that, `OnMove` counts
 * and `StepConveyors` runs the belts that are pending. A step changes the cells at once, and only
 * the images take time: `MovePieces` notes a `Ride` for each part, and `Pose` places pieces and
 * arrows along the way.
 */
#include "board/features/Conveyors.h"

#include <cmath>

#include "board/BoardRules.h"
#include "board/LevelManager.h"
#include "board/effects/BoardCues.h"
#include "board/effects/Show.h"
#include "board/pieces/DrawOrder.h"
#include "board/pieces/PieceLook.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

namespace {

constexpr float rideTime = 0.2f;

Vec2 Way(ConveyorPartDir dir) {
    const Coord delta = PartDirToCoordDelta(dir);
    // Rows count downwards but y grows upwards, hence the minus sign.
    return {delta.col * LevelView::squareWidth, -delta.row * LevelView::squareHeight};
}

float Angle(ConveyorPartDir dir) {
    switch (dir) {
        case ConveyorPartDir::Up:
            return 90;
        case ConveyorPartDir::Left:
            return 180;
        case ConveyorPartDir::Down:
            return 270;
        default:
            return 0;
    }
}

}  // namespace

// Cells are numbered row by row: with 9 columns, column 2 of row 3 is cell 2 + 3 * 9 = 29.
Cell ConveyorManager::CellOf(const ConveyorPart& part) const { return part.at.col + part.at.row * level.LC.maxCols; }

void ConveyorManager::LoadConveyors() {
    conveyors.clear();
    for (const ConveyorText& text : level.LC.conveyors) conveyors.push_back({.text = text});
}

void ConveyorManager::OnMove() {
    for (Conveyor& conveyor : conveyors) ++conveyor.turnsSinceStep;
}

bool ConveyorManager::IsStepPending() const {
    return std::ranges::any_of(conveyors, [this](const Conveyor& conveyor) { return IsStepPending(conveyor); });
}
// A blocked belt steps as soon as the board has settled and nothing blocks it any more.
bool ConveyorManager::IsStepPending(const Conveyor& conveyor) const {
    return conveyor.turnsSinceStep >= conveyor.text.stepAfterMoves &&
           std::ranges::all_of(conveyor.text.parts, [this](const ConveyorPart& part) {
               return level.GetSquare(CellOf(part))->CanConveyorMove();
           });
}

// --- a step

Routine ConveyorManager::StepConveyors() {
    std::vector<RoutineHandle> steps;
    for (std::size_t number = 0; number < conveyors.size(); ++number) {
        if (!IsStepPending(conveyors[number])) continue;
        // Belts that step individually are checked only after the previous one has finished, so
        // its result counts. Otherwise they run side by side, and the loop at the end waits for
        // the slowest.
        if (BoardRules::Now().bStepConveyorsIndividually)
            co_await Step(number);
        else
            steps.push_back(level.StartOnBoard(Step(number)));
    }
    while (std::ranges::any_of(steps, &RoutineHandle::IsRunning)) co_await NextFrame();
}

Routine ConveyorManager::Step(std::size_t number) {
    // The reference is used across the waits below, so `conveyors` must not be reloaded during a
    // step.
    Conveyor& conveyor = conveyors[number];
    SoundBase::PlayOneShot(&SoundBase::conveyorStep, 1, conveyor.text.startDelay);
    // Starts again from 0 and doesn't save up moves: a belt that steps every 2 moves and was
    // blocked until the count was 5 steps once.
    conveyor.turnsSinceStep = 0;
    std::vector<Ride> rides = MovePieces(conveyor);
    co_await Seconds(conveyor.text.startDelay);
    // On an open belt, the last piece would otherwise glide across the board to the first cell. On
    // a looping belt, these two cells follow each other anyway.
    if (level.IsRendered() && !conveyor.text.looping) Reenter(conveyor, rides.back());
    {
        const Show show(level, [&](float time) { Pose(conveyor, rides, std::min(time / rideTime, 1.0f)); });
        co_await Seconds(rideTime);
    }
    // Puts the pieces exactly on their cells, even if the board isn't rendered or the last frame
    // came too early, and returns the arrows to their start.
    Pose(conveyor, rides, 1);
}

// Assigns the pieces to their new cells now. Their images follow.
std::vector<ConveyorManager::Ride> ConveyorManager::MovePieces(const Conveyor& conveyor) {
    const auto& parts = conveyor.text.parts;
    std::vector<Ride> rides;
    // Collects the pieces before any cell changes, because `SetItem` below replaces a piece that
    // has yet to move. Cells with A, B, C then hold C, A, B.
    for (const ConveyorPart& part : parts) rides.push_back({.item = level.GetSquare(CellOf(part))->item});
    for (std::size_t index = 0; index < parts.size(); ++index) {
        Ride& ride = rides[index];
        Square& next = *level.GetSquare(CellOf(parts[(index + 1) % parts.size()]));
        // Also done for an empty cell, so that the gap moves along with the pieces.
        next.SetItem(ride.item);
        if (!ride.item) continue;
        level.cues->EndPush(*ride.item);
        ride.from = ride.item->Object().Position();
        ride.to = next.Object().Position();
    }
    return rides;
}

void ConveyorManager::Reenter(const Conveyor& conveyor, Ride& ride) {
    if (!ride.item || !ride.item->look) return;
    // The piece has to be seen at both ends at once. A copy slides off the end and fades, while
    // the piece itself starts one cell before the first one and slides in.
    SceneObject& leaving = CopyObject(ride.item->look->Object(), level.GameField.Get());
    leaving.SetPosition(ride.from);
    Tween::Move(leaving, ride.from + Way(conveyor.text.parts.back().toNext), rideTime);
    Tween::Fade(leaving, 0, rideTime, {.end = [copy = WeakRef(&leaving)] { copy->Destroy(); }});

    ride.from = ride.to - Way(conveyor.text.parts.front().toNext);
    ride.item->SetVisible(false);
    ride.item->SetVisible(true);  // so that the piece fades in
}

void ConveyorManager::Pose(const Conveyor& conveyor, const std::vector<Ride>& rides, float part) {
    for (const Ride& ride : rides)
        if (ride.item) ride.item->Object().SetPosition(Lerp(ride.from, ride.to, part));
    // At the end of a step, an arrow is where the next one started, so the jump back to 0 can't be
    // seen.
    const float ridden = part < 1 ? part : 0;
    for (const Arrow& arrow : conveyor.arrows) {
        if (!arrow.image) continue;
        arrow.image->SetPosition(Lerp(arrow.from, arrow.to, ridden));
        arrow.image->SetRotation(arrow.angle + arrow.turn * ridden);
    }
}

// --- images

void ConveyorManager::CreateImages() {
    for (Conveyor& conveyor : conveyors) {
        for (const ConveyorPart& part : conveyor.text.parts) CreateBelt(part);
        CreateArrows(conveyor);
    }
}

void ConveyorManager::CreateBelt(const ConveyorPart& part) {
    SceneObject& belt = SceneObject::Create("Conveyor", &level.GetSquare(CellOf(part))->Object());
    belt.SetRotation(Angle(part.fromPrev));
    auto& renderer = belt.Add<SpriteRenderer>();
    renderer.order = orderConveyor;
    const Coord in = PartDirToCoordDelta(part.fromPrev), out = PartDirToCoordDelta(part.toNext);
    // Positive for a turn to the right, as in the image.
    const int turn = in.col * out.row - in.row * out.col;
    // From right to down, `turn` is 1 * 1 - 0 * 0 = 1, which fits the corner image. From right to
    // up it is -1, and the image is flipped.
    renderer.sprite = turn == 0 ? "board/conveyor_straight" : "board/conveyor_corner";
    renderer.flipY = turn < 0;
}

// Puts the arrows between the cells, because pieces cover the middle of a cell. An open belt has another arrow below
// its first piece.
void ConveyorManager::CreateArrows(Conveyor& conveyor) {
    struct Place {
        Vec2 at;
        float angle;
    };
    const auto& parts = conveyor.text.parts;
    const auto middle = [&](const ConveyorPart& part) { return level.PositionOf(CellOf(part)); };
    std::vector<Place> places;
    if (!conveyor.text.looping) places.push_back({middle(parts.front()), Angle(parts.front().toNext)});
    for (const ConveyorPart& part : parts) places.push_back({middle(part) + Way(part.toNext) / 2, Angle(part.toNext)});
    if (conveyor.text.looping)
        places.push_back(places.front());
    else
        places.back().at = middle(parts.back());

    conveyor.arrows.clear();
    // Each arrow needs a place to go to, so there is one arrow fewer than places. A loop of 4
    // parts has 5 places, the last equal to the first, and 4 arrows. An open belt of 3 parts has 4
    // places and 3 arrows.
    for (std::size_t index = 0; index + 1 < places.size(); ++index) {
        const Place &from = places[index], &to = places[index + 1];
        SceneObject& object = SceneObject::Create("Arrow", level.GameField.Get());
        auto& renderer = object.Add<SpriteRenderer>();
        renderer.sprite = "board/conveyor_arrow";
        renderer.order = orderConveyor + 1;
        // Takes the short way round: from 270 to 0 degrees, the difference of -270 becomes a turn
        // of 90.
        conveyor.arrows.push_back({&object, from.at, to.at, from.angle, std::remainder(to.angle - from.angle, 360.0f)});
    }
    Pose(conveyor, {}, 0);
}

}  // namespace brisklane
