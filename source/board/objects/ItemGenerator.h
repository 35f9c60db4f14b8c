#pragma once

#include "board/objects/HitBatches.h"
#include "board/objects/ItemGeneratorPrefab.h"
#include "board/objects/ObjectTexts.h"
#include "board/pieces/Square.h"

namespace brisklane {

class LevelManager;

// A machine or plant on several cells that gives goal items when it is hit.
class ItemGenerator {
public:
    // Of a kind and place that the manager has checked. Its cells are its own from now on.
    ItemGenerator(LevelManager& level, const ItemGeneratorText& text);

    const ItemGeneratorPrefab& prefab;
    // The first one before all others.
    std::vector<Square*> squares;

    bool Covers(const Square& square) const { return std::ranges::count(squares, &square) > 0; }
    int CurrentStage() const { return currStage; }
    int StagesLeftToCollect() const { return prefab.stages - currStage; }
    // No hit does anything until it opens.
    bool IsClosed() const { return prefab.opensAndCloses && currStage == 0; }
    // Gone, or on its way.
    bool IsFullyCollected() const { return state == State::Destroying || state == State::Destroyed; }
    // What it gives counts for this goal, and is still wanted.
    bool HasPendingTarget(TargetType type) const { return !bTargetReached && prefab.item.targetType == type; }
    // Once the item stands on the board.
    int MatchesToCollect() const;

    // One batch of hits. Lasts until the item has left.
    Routine ProcessSquaresHit(CellHits hits);
    void DoAutoTransition();
    // The goal has changed; `bCollecting` while the item that counts next is on its way. A generator whose goal is
    // reached leaves or rests.
    void UpdateTargetReached(bool bCollecting);

    // Only while somebody can see the board.
    void CreatePicture();

private:
    enum class State { StandBy, ProcessingHit, Destroying, Destroyed };
    bool ProcessHits(bool byPowerup);
    // False when the item only drops away.
    bool Dispense();
    void DropAway();
    Routine PlaceOnBoard();
    Item* ChooseItemToReplace() const;
    Routine Destruct();
    void ShowStage(float delay = 0);
    Vec2 Middle() const;

    LevelManager& level;
    State state = State::StandBy;
    // 0 to stages - 1; in the last one it is ready to give.
    int currStage = 0;
    int nItemsRemaining = -1;
    int nPlacing = 0;
    int lastProcessedPlayerOp = -1;
    bool bTargetReached = false;
    Ref<SceneObject> picture;
};

// The cells of a generator of the text, the first one first; those outside the board are left out.
std::vector<Coord> CellsOf(const ItemGeneratorText& text, const BoardData& board);

}  // namespace brisklane
