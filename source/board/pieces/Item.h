#pragma once

#include <memory>

#include "board/BoardData.h"
#include "board/Turn.h"
#include "engine/core/Geometry.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {
using namespace engine;

class Busy;
class PieceLook;
struct SpecialItemPrefab;
class Square;

// What a piece becomes, beside its type: the variant of an ingredient, or a special piece with its layers.
struct NextPiece {
    int ingredientVariant = -1;
    int specialPrefabIndx = -1;
    int startAtLayer = 0;
};

// A piece of the board. Its cell creates and holds it; it costs no work while it rests. Its start stands in
// new_pieces/ItemStart.cpp; what a hit does to it, the level's Hits know.
class Item : public Component {
public:
    Item();
    ~Item() override;

    // --- what it is
    ItemsTypes currentType = ItemsTypes::NONE;
    // What it turns into next; NONE when nothing is pending.
    ItemsTypes nextType = ItemsTypes::NONE;
    NextPiece nextPiece;
    // 0 to 5, an ingredient's colour code, or -1 while none is chosen.
    int COLOR = -1;

    // --- where it is
    Ref<Square> square;
    // On its way down.
    bool falling = false;
    // Made by the refill and not yet landed.
    bool justCreatedItem = false;

    // --- how it came
    GenFrom genFrom = GenFrom::ItemGenConfig;
    // The colour its creator asked for; -1 for none.
    int specifiedCol = -1;
    // Type and colour are chosen at its first frame.
    bool bGenColorOnStart = true;
    bool bGeneratdFromLevelItems = false;
    // When a match has made this power-up, while the level was played.
    Turn::Step madeAt;

    // --- what it carries
    // Extra moves or seconds; 0 for none.
    int plusNVal = 0;
    std::unique_ptr<SpecialItemPrefab> siInst;
    // Its power-up has gone off, or others have done its work: it doesn't fire again.
    bool powerupProcessed = false;

    // None while nobody can see the board.
    Ref<PieceLook> look;
    void CreateLook();

    PieceData Data() const {
        return {.type = currentType,
                .nextType = nextType,
                .color = COLOR,
                .specifiedCol = specifiedCol,
                .genFrom = genFrom,
                .destroying = Destroying(),
                .justCreated = justCreatedItem,
                .hasPlusN = plusNVal > 0};
    }

    void SetColor(int color);
    bool MatchesColor(int color) const { return COLOR == color && currentType == ItemsTypes::NONE; }
    void SetFromSaveCode(int code);

    // Turns it into its `nextType`, as soon as it has appeared.
    void ChangeType(bool allowDetonationInCurrFall, bool pregameBoost = false);
    // Shows it as what it is now.
    void Show();
    void SetVisible(bool on);
    // Shows it as any plain piece, whatever it is.
    Routine GenRandomSprite();

    // --- the end
    // In the hands of its destruction: it has left its cell, and the cascade waits for it.
    bool Destroying() const { return destroying != nullptr; }
    void SetDestroying(bool on);
    // Takes it off the board, and nothing follows.
    void DestroyImmediate();
    void DestroySceneObject();

    // Takes its type and colour with the next step.
    void Begin();
    void Destroyed() override;

private:
    Routine Appear();
    void PerhapsCarryPlusN();
    Routine ChangeTypeCor(bool pregameBoost);

    bool appeared = false;
    std::unique_ptr<Busy> destroying;
};
BOOST_DESCRIBE_STRUCT(Item, (Component), ())

}  // namespace brisklane
