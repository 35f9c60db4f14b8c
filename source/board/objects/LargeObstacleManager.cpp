/*
 * Gathers hits on large obstacles into batches and offers each batch to every obstacle.
 * OnSquareHit queues a hit in `batches`, which calls ProcessBatch; that routine lets the obstacles
 * take their hits and tells the level if cells became free. CreateObstacles fills the list that
 * hits, images and goal queries work on, so it has to run before CreateImages.
 */
#include "board/objects/LargeObstacleManager.h"

#include <cmath>

#include "board/LevelManager.h"
#include "board/objects/LayeredObstacle.h"
#include "engine/core/Random.h"

namespace brisklane {

// In seconds.
constexpr float waitForBlast = 0.2f;
constexpr float waitForMatch = 0.1f;
constexpr float betweenObstacles = 0.4f;

LargeObstacleManager::LargeObstacleManager(LevelManager& level)
    : level(level),
      batches(level, "an obstacle is being hit", [this](CellHits hits) { return ProcessBatch(std::move(hits)); }) {}

LargeObstacleManager::~LargeObstacleManager() = default;

void LargeObstacleManager::Reset() {
    largeObstacles.clear();
    batches.Clear();
}

void LargeObstacleManager::CreateObstacles() {
    Reset();
    for (const LargeObstacleText& text : level.LC.largeObstacles.obstacles)
        largeObstacles.push_back(LargeObstacle::Create(level, text));
    if (level.LC.largeObstacles.nHidden >= 0) RemoveSurplusCollectables();
}

// The obstacles listed in `hiddenAt` keep their object, then random others do until `nHidden` is
// reached. With five candidates, `hiddenAt` {0, 1} and `nHidden` 3, two are kept by index, one of
// the other three is drawn at random, and the last two lose theirs. If `hiddenAt` lists more than
// `nHidden`, all listed ones still keep theirs.
void LargeObstacleManager::RemoveSurplusCollectables() {
    const LargeObstacleTexts& texts = level.LC.largeObstacles;
    std::vector<LayeredObstacle*> rest;
    int kept = 0;
    for (int number = 0; const auto& obstacle : largeObstacles) {
        // Skipped before `number` grows, because `hiddenAt` counts only the obstacles of this
        // type.
        if (obstacle->type != ObstacleType::MultiStageHidden) continue;
        if (std::ranges::count(texts.hiddenAt, number++) > 0)
            ++kept;
        else
            rest.push_back(static_cast<LayeredObstacle*>(obstacle.get()));
    }
    for (; kept < texts.nHidden && !rest.empty(); ++kept)
        rest.erase(rest.begin() + Random::Rules().Range(0, static_cast<int>(rest.size())));
    for (LayeredObstacle* obstacle : rest) obstacle->RemoveCollectable();
}

void LargeObstacleManager::CreateImages() {
    for (const auto& obstacle : largeObstacles)
        if (!obstacle->IsFullyCollected()) obstacle->CreateImage();
}

// --- hits

void LargeObstacleManager::OnSquareHit(Square& square, bool byPowerup, int matchClr, Square* triggerSq) {
    if (!IsLargeObstacle(square.Type())) return;
    batches.OnSquareHit(square, {byPowerup, matchClr}, triggerSq, byPowerup ? waitForBlast : waitForMatch);
    if (!byPowerup) return;
    for (const auto& obstacle : largeObstacles)
        if (obstacle->Covers(square)) obstacle->ShowBlast();
}

Routine LargeObstacleManager::ProcessBatch(CellHits hits) {
    bool freed = false;
    for (const auto& obstacle : largeObstacles) {
        const int before = obstacle->LayersLeft();
        freed |= obstacle->TakeHits(hits);
        // `hits` is passed by value, so it lives on in the coroutine during this pause. The loop
        // keeps its iterator too, so `largeObstacles` must not change before it resumes.
        if (level.largeObstacleCollectOneAtATime && obstacle->LayersLeft() < before) co_await Seconds(betweenObstacles);
    }
    if (freed) level.OnCellsFreed();
}

// --- queries

void LargeObstacleManager::AddPropellerTargets(const TargetData& goal, const Square& square, bool ignoreLayerAndStage,
                                               std::vector<Cell>& found) const {
    const auto here = std::ranges::find_if(largeObstacles, [&](const auto& obstacle) {
        return !obstacle->IsFullyCollected() && obstacle->Covers(square);
    });
    if (here == largeObstacles.end() || KindOf((*here)->type).goal != goal.type) return;
    const LargeObstacle& obstacle = **here;
    const bool first = obstacle.squares.front() == &square;
    // A blast only counts once for a hedge, wherever it hits. If the propeller carries a power-up, add only the hedge's
    // first cell.
    if (KindOf(obstacle.type).isShrinking ? first || !ignoreLayerAndStage : ignoreLayerAndStage) {
        found.push_back(square.cell);
    } else if (first && !KindOf(obstacle.type).isShrinking) {
        // Only the first square gets here, so a crate with three layers adds three random cells in
        // total, not three for each of its squares. The same cell can be picked twice.
        for (int layer = obstacle.LayersLeft(); layer > 0; --layer)
            found.push_back(PickAny(Random::Rules(), obstacle.squares)->cell);
    }
}

float LargeObstacleManager::GetPartialCompletion(TargetType type) const {
    int count = 0, layers = 0;
    for (const auto& obstacle : largeObstacles) {
        if (obstacle->IsFullyCollected() || KindOf(obstacle->type).goal != type) continue;
        ++count;
        layers += obstacle->LayersLeft();
    }
    // Halves with each layer of the average: obstacles with three layers and one layer left
    // average two, which gives 0.25. The check avoids a division by zero.
    return count > 0 ? std::exp2(-static_cast<float>(layers) / static_cast<float>(count)) : 0;
}

void LargeObstacleManager::UpdateColorChangerLayers() {
    for (const auto& obstacle : largeObstacles)
        if (obstacle->type == ObstacleType::ColorChanging)
            static_cast<LayeredObstacle&>(*obstacle).UpdateColorChangerLayers();
}

}  // namespace brisklane
