#pragma once

#include "board/objects/HitBatches.h"
#include "board/objects/ItemGeneratorPrefab.h"
#include "board/objects/ObjectTexts.h"
#include "board/pieces/Square.h"

namespace brisklane {

// A machine or plant on several cells that releases goal items when it is hit.
class ItemGenerator {
public:
    // `text` must contain a valid kind and position. The constructor changes the kind of all cells that the generator
    // covers.
    ItemGenerator(LevelManager& level, const ItemGeneratorText& text);

    const ItemGeneratorPrefab& prefab;
    // The cells that it covers, starting with the upper left one.
    std::vector<Square*> squares;

    bool Covers(const Square& square) const { return std::ranges::count(squares, &square) > 0; }
    int CurrentStage() const { return currStage; }
    int StagesLeftToCollect() const { return prefab.stages - currStage; }
    bool IsClosed() const { return std::ranges::count(prefab.stagesNoTrasitionOnHit, currStage) > 0; }
    // True if a hit would take it to the next stage.
    bool CanBeHit() const { return state == State::StandBy && !AllTargetsReached() && !IsClosed(); }
    // True if it has left the board, or is about to.
    bool IsFullyCollected() const { return state == State::Destroying || state == State::Destroyed; }
    // The item that it releases for this goal, or `nullptr` if there is none or the goal needs no more.
    const GeneratedItem* FindPendingItem(TargetType type) const;

    // Reacts to one batch of hits. Ends when the released items have left the generator.
    Routine ProcessSquaresHit(CellHits hits);
    void DoAutoTransition();
    // Call this when a goal has changed. If no goal needs its items any more, the generator leaves the board or stops
    // working.
    void UpdateTargetReachedFlags();

    // Call this only while the board is rendered.
    void CreateImage();

private:
    enum class State { StandBy, ProcessingHit, Destroying, Destroyed };
    bool ProcessHits(bool byPowerup);
    bool AllTargetsReached() const { return std::ranges::all_of(itemsGenerated, &GeneratedItem::bTargetReached); }
    // Releases an item. Returns false if no goal needs it, so that it just falls off the board.
    bool Dispense(int item);
    void DropAway(int item);
    Routine PlaceOnBoard(int index);
    Item* ChooseItemToReplace() const;
    Routine Destruct();
    void Squeeze();
    void ShowStage(float delay = 0);
    Vec2 Middle() const;
    // The position of an item's image, relative to the middle of the generator.
    Vec2 PositionOf(int item) const;
    Vec2 WorldPositionOf(int item) const;

    LevelManager& level;
    State state = State::StandBy;
    // From 0 to `stages` - 1, or `stages` while it releases the last item.
    int currStage = 0;
    int itemsLeft = -1;
    int itemsOnTheWay = 0;
    int lastProcessedPlayerOp = -1;
    std::vector<GeneratedItem> itemsGenerated;
    // Has one child for the generator itself, and one for each item.
    WeakRef<SceneObject> image;
};

}  // namespace brisklane
