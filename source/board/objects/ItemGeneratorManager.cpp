/*
 * Owns the level's generators and passes the board's events on to them. Hits are first gathered
 * into batches, and a complete batch goes to every generator that isn't leaving, which picks out
 * its own cells. A finished fall triggers automatic stage changes once per move, and a collected
 * item makes the generators concerned check their goals. The queries tell propellers where to aim
 * and estimate how close the generators are to delivering an item.
 */
#include "board/objects/ItemGeneratorManager.h"

#include <cmath>

#include "board/LevelManager.h"
#include "board/objects/ItemGenerator.h"
#include "engine/core/Random.h"

namespace brisklane {

namespace {

constexpr float waitForHits = 0.1f;
// The maximum number of hits that propellers aim at a generator. The goals in level texts have no limit.
constexpr int maxPropellerHits = 30;
constexpr int matchesForIngredient = 10;

int MatchesToCollect(const GeneratedItem& item) {
    return item.itemType == ItemsTypes::INGREDIENT       ? matchesForIngredient
           : item.itemType == ItemsTypes::DIRECT_COLLECT ? 0
                                                         : item.itemLayer + 1;
}

}  // namespace

// The callback in `batches` holds `this`, so the manager has to stay at the same address.
ItemGeneratorManager::ItemGeneratorManager(LevelManager& level)
    : level(level),
      batches(level, "a generator is being hit", [this](CellHits hits) { return ProcessBatch(std::move(hits)); }) {}

// Defined here because destroying `ItemGenerators` needs the complete `ItemGenerator`, which the
// header only declares.
ItemGeneratorManager::~ItemGeneratorManager() = default;

void ItemGeneratorManager::Reset() {
    ItemGenerators.clear();
    batches.Clear();
    prevPlayerOpID = -1;
}

void ItemGeneratorManager::CreateItemGenerators() {
    Reset();
    for (const ItemGeneratorText& text : level.LC.itemGenerators)
        ItemGenerators.push_back(std::make_unique<ItemGenerator>(level, text));
}

void ItemGeneratorManager::CreateImages() {
    for (const auto& generator : ItemGenerators)
        if (!generator->IsFullyCollected()) generator->CreateImage();
}

// --- hits

void ItemGeneratorManager::OnSquareHit(Square& square, bool byPowerup, int matchClr, Square* triggerSq) {
    if (IsItemGenerator(square.Type()) && level.gameStatus() != GameState::PreWinAnimations)
        batches.OnSquareHit(square, {byPowerup, matchClr}, triggerSq, waitForHits);
}

Routine ItemGeneratorManager::ProcessBatch(CellHits hits) {
    for (const auto& generator : ItemGenerators)
        if (!generator->IsFullyCollected()) level.StartOnBoard(generator->ProcessSquaresHit(hits));
    // Each started routine has its own copy of the hits and runs on by itself. Nothing is awaited
    // here, so `co_return` is what makes this function a coroutine.
    co_return;
}

void ItemGeneratorManager::OnFallComplete() {
    const int playerOpID = level.turn.playerOpID;
    // A cascade can bring several falls in one move, but only the first with a new ID passes: of
    // the IDs 3, 3 and 4, the second is dropped. Falls with an ID of 0 or less change nothing.
    if (std::exchange(prevPlayerOpID, playerOpID) == playerOpID || playerOpID <= 0) return;
    for (const auto& generator : ItemGenerators) generator->DoAutoTransition();
}

void ItemGeneratorManager::OnItemCollected(int targetIndx) {
    const TargetType goal = level.LC.targets.at(targetIndx).type;
    for (const auto& generator : ItemGenerators)
        if (generator->FindPendingItem(goal)) generator->UpdateTargetReachedFlags();
}

// --- queries

const ItemGenerator* ItemGeneratorManager::GetItemGeneratorAt(const Square& square) const {
    if (!IsItemGenerator(square.Type())) return nullptr;
    const auto found =
        std::ranges::find_if(ItemGenerators, [&](const auto& generator) { return generator->Covers(square); });
    return found == ItemGenerators.end() || (*found)->IsFullyCollected() ? nullptr : found->get();
}

bool ItemGeneratorManager::HasPendingTarget(const Square& square, TargetType type) const {
    const ItemGenerator* generator = GetItemGeneratorAt(square);
    return generator && generator->FindPendingItem(type);
}

bool ItemGeneratorManager::IgnoresHitsOn(const Square& square) const {
    const ItemGenerator* generator = GetItemGeneratorAt(square);
    // Until its cells are freed, a leaving generator still marks them with its type, but the
    // lookup returns none. Hits there are ignored too.
    return generator ? !generator->CanBeHit() : IsItemGenerator(square.Type());
}

// Returns how many hits propellers should aim at a generator. Generators of one kind share the goal's items.
int ItemGeneratorManager::PropellerHits(const ItemGenerator& generator, const TargetData& goal) const {
    const SquareTypes type = generator.prefab.type;
    const auto isOfType = [type](const auto& one) { return one->prefab.type == type && !one->IsClosed(); };
    const auto count = static_cast<int>(std::ranges::count_if(ItemGenerators, isOfType));
    // The caller has ruled out closed generators, so `generator` itself is counted and the divisor
    // is at least 1. The division rounds down: 20 items for 3 generators give 6.
    const int share = goal.count / count;
    switch (generator.prefab.propellerHits) {
        case ItemGeneratorPrefab::PropellerHits::AllStagesForShare:
            // With a share of 5, 3 stages and current stage 1, this gives 5 * 3 - 1 = 14 hits.
            return std::min(share, maxPropellerHits) * generator.prefab.stages - generator.CurrentStage();
        case ItemGeneratorPrefab::PropellerHits::ShareUpToTwo:
            return std::clamp(share, 0, 2);
        case ItemGeneratorPrefab::PropellerHits::AllStages:
            return generator.prefab.stages;
        case ItemGeneratorPrefab::PropellerHits::StagesLeft:
            return generator.StagesLeftToCollect();
        default:
            return share;
    }
}

void ItemGeneratorManager::AddPropellerTargets(const TargetData& goal, const Square& square, bool ignoreLayerAndStage,
                                               std::vector<Cell>& found) const {
    const ItemGenerator* generator = GetItemGeneratorAt(square);
    if (!generator || generator->IsClosed() || !generator->FindPendingItem(goal.type)) return;
    if (ignoreLayerAndStage) {
        found.push_back(square.cell);
        return;
    }
    const auto& squares = generator->squares;
    const bool onEachCell = generator->prefab.propellerHits == ItemGeneratorPrefab::PropellerHits::ShareOnEachCell;
    // Asking about all cells of a generator must not multiply its hits, so only its first cell
    // adds them, spread at random. With `ShareOnEachCell`, each cell adds its own.
    if (!onEachCell && squares.front() != &square) return;
    const auto anyCell = [&] { return PickAny(Random::Rules(), squares)->cell; };
    for (int hit = std::min(PropellerHits(*generator, goal), maxPropellerHits); hit > 0; --hit)
        found.push_back(onEachCell ? square.cell : anyCell());
}

float ItemGeneratorManager::GetPartialCompletion(TargetType type) const {
    int count = 0, hits = 0;
    for (const auto& generator : ItemGenerators) {
        const GeneratedItem* item = generator->FindPendingItem(type);
        if (generator->IsFullyCollected() || !item) continue;
        ++count;
        hits += generator->StagesLeftToCollect() + MatchesToCollect(*item);
    }
    // The result halves with each step left on average: if two generators have 1 and 3 steps left,
    // the average is 2 and the result 0.25. Without a suitable generator it is 0.
    return count > 0 ? std::exp2(-static_cast<float>(hits) / static_cast<float>(count)) : 0;
}

}  // namespace brisklane
