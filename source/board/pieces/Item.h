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

// What a piece becomes, beside its type: the variant of an ingredient, or a special piece with its layers.
struct NextPiece {
    int ingredientVariant = -1;
    int specialPrefabIndx = -1;
    int startAtLayer = 0;
};

// A piece of the board. Its cell creates and holds it; it costs no work while it rests. Its start stands in
// new_pieces/ItemStart.cpp; what a hit does to it, the level's Hits know.
class Item : public Component, public PieceData {
public:
    Item();
    ~Item() override;

    NextPiece nextPiece;

    // --- where it is
    WeakRef<Square> square;
    void LeaveSquare();
    // On its way down.
    bool falling = false;

    // --- how it came
    // Type and colour are chosen at its first frame.
    bool bGenColorOnStart = true;
    bool bGeneratdFromLevelItems = false;
    // When a match has made this power-up, while the level was played.
    Turn::Step madeAt;

    // --- what it carries
    std::unique_ptr<SpecialItemPrefab> siInst;
    // Its power-up has gone off, or others have done its work: it doesn't fire again.
    bool powerupProcessed = false;

    // None while nobody can see the board.
    WeakRef<PieceLook> look;
    void CreateLook();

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
    void SetDestroying(bool on);
    // Takes it off the board, and nothing follows.
    void DestroyImmediate();

    // Takes its type and colour with the next step.
    void Begin();
    void Destroyed() override;

private:
    Routine Appear();
    void PerhapsCarryPlusN();
    Routine ChangeTypeCor(bool pregameBoost);

    bool appeared = false;
    std::unique_ptr<Busy> destruction;
};
BOOST_DESCRIBE_STRUCT(Item, (Component), ())

}  // namespace brisklane
