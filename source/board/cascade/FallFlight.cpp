/*
 * Turns computed falls into straight legs with fixed start and end times, then places the pieces
 * along them for a given moment. Begin builds and times all paths, Pose moves the pieces, and End
 * lands those still on their way and drops the paths. A position follows from the time alone, but
 * each path also remembers whether it has landed and which portal end it last reported, so the
 * times given to Pose should not run backwards.
 */
#include "board/cascade/FallFlight.h"

#include <cmath>

#include "board/LevelView.h"
#include "board/pieces/PieceLook.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

namespace {

// In board units and seconds.
constexpr float acceleration = 20;
// A piece takes half of the speed that it gains on a leg into the next one.
constexpr float keptSpeedGain = 0.5f;
constexpr float shortestLeg = 0.5f;
constexpr Vec2 oneCellUp{0, LevelView::squareHeight};

// Solves t (speed + t acceleration / 2) = way for t.
float TimeFor(float way, float speed) {
    // Legs this short take no time. For a longer one, say 2.5 units from rest, the result is
    // sqrt(2 * 20 * 2.5) / 20 = 0.5 seconds.
    if (way <= shortestLeg) return 0;
    return (std::sqrt(speed * speed + 2 * acceleration * way) - speed) / acceleration;
}

}  // namespace

void FallFlight::Clear() {
    paths.clear();
    length = 0;
}

void FallFlight::Begin(const LevelView& view, const std::vector<Fall>& falls, const std::vector<WeakRef<Item>>& items,
                       float speed) {
    Clear();
    int lastStep = -1;
    paths.reserve(falls.size());
    for (std::size_t index = 0; index < falls.size(); ++index) {
        const Fall& fall = falls[index];
        Path& path = paths.emplace_back(items[index], speed);
        lastStep = std::max(lastStep, fall.steps.back().stepId);

        Cell last = fall.from;
        Vec2 at = view.PositionOf(last);
        if (fall.created) at += oneCellUp;
        for (const FallStep& step : fall.steps) {
            const Vec2 to = view.PositionOf(step.cell);
            // A portal step becomes two legs: one cell down from the entry, then one cell down
            // onto the exit. Just the second gets the step's number, so the timing below handles
            // both as one step.
            if (step.throughPortal) {
                path.legs.push_back({.from = at, .to = at - oneCellUp, .portal = Leg::Into, .portalEnd = last});
                path.legs.push_back({.from = to + oneCellUp, .to = to, .portal = Leg::OutOf, .portalEnd = step.cell});
            } else {
                path.legs.push_back({.from = at, .to = to});
            }
            path.legs.back().stepId = step.stepId;
            at = to;
            last = step.cell;
        }
    }

    // Pieces that move in consecutive steps don't stop in between. A piece that had to wait starts when all other
    // pieces have finished the previous step.
    std::vector<float> finished(lastStep + 1, 0);
    for (int step = 0; step <= lastStep; ++step)
        for (Path& path : paths) {
            std::size_t& leg = path.timed;
            if (leg == path.legs.size()) continue;
            std::size_t last = leg;
            while (path.legs[last].stepId < 0) ++last;
            if (path.legs[last].stepId != step) continue;

            const int before = leg > 0 ? path.legs[leg - 1].stepId : -1;
            // A gap in the step numbers means that the piece waited. With steps 0 and 3, its
            // second move begins no earlier than the end of step 2.
            if (step - before > 1) path.end = std::max(path.end, finished[step - 1]);
            float taken = 0;
            for (; leg <= last; ++leg) {
                Leg& now = path.legs[leg];
                now.begin = path.end;
                now.speed = path.speed;
                taken = TimeFor(Distance(now.from, now.to), now.speed);
                path.end += taken;
                now.end = path.end;
            }
            // Both legs of a portal step start at the same speed, and just the time of the second
            // adds to it. A leg of 0.5 seconds adds 20 * 0.5 * 0.5 = 5.
            path.speed += acceleration * keptSpeedGain * taken;
            finished[step] = std::max(finished[step], path.end);
            length = std::max(length, path.end);
        }
}

void FallFlight::Pose(float seconds) {
    for (Path& path : paths) {
        Item* item = path.item.Get();
        if (!item || path.landed || seconds < path.legs.front().begin) continue;
        item->SetVisible(true);
        if (seconds >= path.end) {
            Land(path);
            continue;
        }
        const auto leg = std::ranges::find_if(path.legs, [seconds](const Leg& one) { return seconds < one.end; });
        // Reports each portal end once, not on every frame. The callback must not call Begin, End
        // or Clear, which would change the paths during this loop.
        if (leg->portalEnd != noCell && std::exchange(path.passed, leg->portalEnd) != leg->portalEnd)
            onPortal(leg->portalEnd);
        // Negative while the piece waits for its next leg; zero then keeps it at the leg's start.
        const float time = std::max(0.0f, seconds - leg->begin);
        const float way = Distance(leg->from, leg->to);
        const float gone = time * (leg->speed + time * acceleration / 2);
        item->Object().SetPosition(Lerp(leg->from, leg->to, std::min(gone / way, 1.0f)));
        if (leg->portal == Leg::Into) item->Object().SetScale(std::max(0.0f, 1 - gone / LevelView::squareHeight));
        if (leg->portal == Leg::OutOf) item->Object().SetScale(std::min(1.0f, gone / LevelView::squareHeight));
    }
}

void FallFlight::Land(Path& path) {
    path.landed = true;
    Item* item = path.item.Get();
    if (!item) return;
    item->Object().SetPosition(path.legs.back().to);
    // End may land a piece halfway through a portal, while it is still shrunk.
    item->Object().SetScale(1);
    item->falling = item->justCreatedItem = false;
    SoundBase::PlayOneShot(SoundBase::AnyVariant(&SoundBase::drop), 1);
    if (!item->look) return;
    item->SetVisible(true);
    item->look->Play("stop");
}

void FallFlight::End() {
    for (Path& path : paths)
        if (!path.landed) Land(path);
    Clear();
}

}  // namespace brisklane
