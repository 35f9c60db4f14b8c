#pragma once

#include "board/objects/HitBatches.h"
#include "board/objects/ItemGeneratorPrefab.h"
#include "board/objects/ObjectTexts.h"
#include "board/pieces/Square.h"

namespace brisklane {

// A machine or plant on several cells that gives goal items when it is hit.
class ItemGenerator {
public:
    // `text` has a kind and a place. The generator's cells are its own from now on.
    ItemGenerator(LevelManager& level, const ItemGeneratorText& text);

    const ItemGeneratorPrefab& prefab;
    // Its cells, the upper left one first.
    std::vector<Square*> squares;

    bool Covers(const Square& square) const { return std::ranges::count(squares, &square) > 0; }
    int CurrentStage() const { return currStage; }
    int StagesLeftToCollect() const { return prefab.stages - currStage; }
    // No hit does anything until it opens.
    bool IsClosed() const { return std::ranges::count(prefab.stagesNoTrasitionOnHit, currStage) > 0; }
    // A hit would bring it further.
    bool IsListening() const { return state == State::StandBy && !AllTargetsReached() && !IsClosed(); }
    // It has left the board, or is about to.
    bool IsFullyCollected() const { return state == State::Destroying || state == State::Destroyed; }
    // What it gives for this goal while it is still wanted; nullptr for nothing.
    const GeneratedItem* FindPendingItem(TargetType type) const;

    // Answers one batch of hits. Lasts until what it gives has left.
    Routine ProcessSquaresHit(CellHits hits);
    void DoAutoTransition();
    // A goal has changed: a generator of which nobody needs anything any more leaves or rests.
    void UpdateTargetReachedFlags();

    // To be called only while somebody can see the board.
    void CreatePicture();

private:
    enum class State { StandBy, ProcessingHit, Destroying, Destroyed };
    bool ProcessHits(bool byPowerup);
    bool AllTargetsReached() const { return std::ranges::all_of(itemsGenerated, &GeneratedItem::bTargetReached); }
    // False when the item only drops away.
    bool Dispense(int item);
    void DropAway(int item);
    Routine PlaceOnBoard(GeneratedItem item, Vec2 from);
    Item* ChooseItemToReplace() const;
    Routine Destruct();
    void ShowStage(float delay = 0);
    Vec2 Middle() const;
    // Where an item that it gives is seen, from the middle of the generator.
    Vec2 PlaceOf(int item) const;

    LevelManager& level;
    State state = State::StandBy;
    // From 0 to stages - 1, and beyond that while it gives the last item.
    int currStage = 0;
    int itemsLeft = -1;
    int itemsOnTheWay = 0;
    int lastProcessedPlayerOp = -1;
    std::vector<GeneratedItem> itemsGenerated;
    // Has a child for the generator itself, and one for each item.
    WeakRef<SceneObject> picture;
};

}  // namespace brisklane
