#pragma once

#include <memory>
#include <optional>

#include "board/BoardActivity.h"
#include "board/BoardData.h"
#include "board/Turn.h"
#include "engine/core/Geometry.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {
using namespace engine;

class PieceLook;
struct SpecialItemPrefab;

// Details of what a piece turns into: the variant of an ingredient, or a special piece with its layers.
struct NextPiece {
    int ingredientVariant = -1;
    int specialPrefabIndx = -1;
    int startAtLayer = 0;
};

// A piece on the board. Pieces cost no time while they don't move. See new_pieces/ItemStart.cpp for their start, and
// `Hits` for the effects of hits.
class Item : public Component, public PieceData {
public:
    Item();
    ~Item() override;

    NextPiece nextPiece;

    // --- position
    WeakRef<Square> square;
    void LeaveSquare();
    bool falling = false;

    // --- origin
    // True if type and colour are chosen in its first frame.
    bool bGenColorOnStart = true;
    bool bGeneratdFromLevelItems = false;
    // The step of the cascade in which a match created this power-up. Not set after the level is won.
    Turn::Step madeAt;

    // --- contents
    std::unique_ptr<SpecialItemPrefab> siInst;
    // True if the power-up has fired, or if its effect is part of another one. It doesn't fire again.
    bool powerupProcessed = false;

    // `nullptr` while the board isn't rendered.
    WeakRef<PieceLook> look;
    void CreateLook();

    void SetColor(int color);
    bool MatchesColor(int color) const { return COLOR == color && currentType == ItemsTypes::NONE; }
    void SetFromSaveCode(int code);

    // Turns the piece into its `nextType` as soon as it has appeared. With `allowDetonationInCurrFall`, it can be
    // destroyed in the current step of the cascade.
    void ChangeType(bool allowDetonationInCurrFall, bool pregameBoost = false);
    void Show();
    void SetVisible(bool on);
    // Shows the piece as a random plain piece, whatever its type.
    Routine GenRandomSprite();

    // --- destruction
    void SetDestroying(bool on);
    // Removes the piece from the board without any consequences.
    void DestroyImmediate();

    // Starts the piece. It gets its type and colour now, unless it has them already.
    void Appear();
    Routine AppearInNextStep();
    void Destroyed() override;

private:
    void MaybeAddPlusN();
    Routine ChangeTypeCor(bool pregameBoost);

    bool appeared = false;
    std::optional<Busy> destruction;
};
BOOST_DESCRIBE_STRUCT(Item, (Component), ())

}  // namespace brisklane
