#pragma once

#include <memory>

#include "board/BoardData.h"
#include "engine/core/Geometry.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {
using namespace engine;

class Busy;
class PieceLook;
struct SpecialItemPrefab;
class Square;

// A hit without a match of a colour.
constexpr int noMatchColor = -2;

// Why and how a piece is destroyed.
struct Destruction {
    bool showScore = true;
    // The trigger of an ingredient's end; empty for the usual one.
    const char* animName = "";
    // A flash over a plain piece that makes room for another.
    bool explEffect = false;
    bool byPowerup = false;
    // The centre of the blast, and its kind.
    Ref<Square> blastSq = {};
    eBlastType blastType = eBlastType::none;
    int matchClr = noMatchColor;
    // The cell takes a hit even when the piece stays, and so do its neighbours.
    bool sendBlockHit = false;
};

// A piece of the board. Its cell creates and holds it; it costs no work while it rests. How it ends stands in
// hits/ItemDestruction.cpp, and its start in new_pieces/ItemStart.cpp.
class Item : public Component {
public:
    Item();
    ~Item() override;

    // --- what it is
    ItemsTypes currentType = ItemsTypes::NONE;
    // What it turns into next; NONE when nothing is pending. The fields behind go with it.
    ItemsTypes nextType = ItemsTypes::NONE;
    int nextTypeClr = -1;
    int nextTypeSpecialPrefabIndx = -1;
    int nextTypeStartAtLayer = 0;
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
    int createdFromNextTypeAtPlayerOpId = -1;
    int createdFromNextTypeAtCombo = -1;
    bool appeared = false;

    // --- matches and blasts
    int matchClr = -1;
    // The cell towards which its group gathers while a power-up forms there.
    Coord pwrupFormationCoords{-1, -1};
    // The effect was performed or taken over: destruction does not fire it again.
    bool powerupProcessed = false;
    bool bChangeTypeDueToChocoRainbow = false;
    // Seconds until a blast reaches it, and until it then breaks.
    float blastDelay = 0;
    float destroyDelay = 0;
    float blastDislodgePeriod = 0;
    Ref<Item> DestroyColor_ItemSwapped;
    int nDestroyColorRays = 0;

    // --- what it carries
    // Extra moves or seconds: the overlay's value index, -1 without one, and what it is worth.
    int plusNIndx = -1;
    int plusNVal = 0;
    std::unique_ptr<SpecialItemPrefab> siInst;
    int startAtClr = 0;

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
                .hasPlusN = plusNIndx >= 0};
    }

    void SetColor(int color);
    bool MatchesColor(int color) const { return COLOR == color && currentType == ItemsTypes::NONE; }
    void OnCombined() { matchClr = COLOR; }
    bool IsInFormation() const { return pwrupFormationCoords.col >= 0; }
    void SetFromSaveCode(int code);

    // Turns it into its `nextType`, as soon as it has appeared.
    void ChangeType(bool allowDetonationInCurrFall, bool bDueToChocoRainbow = false, bool pregameBoost = false);
    // Shows it as what it is now.
    void Show();
    void SetVisible(bool on);
    // Shows it as any plain piece, whatever it is.
    Routine GenRandomSprite();

    // --- the end
    // In the hands of its destruction: it has left its cell, and the cascade waits for it.
    bool Destroying() const { return destroying != nullptr; }
    void SetDestroying(bool on);
    // The one way to remove a piece with all that follows: score, goals, the hit on its cell, its power-up. Refused for
    // a piece that is being destroyed, or whose cell already took a hit in this step of the cascade.
    void DestroyItem(Destruction how = {});
    // Without any of that.
    void DestroyImmediate();
    void DestroySceneObject();

    // Takes its type and colour with the next step.
    void Begin();
    void Destroyed() override;

private:
    Routine Appear();
    void PerhapsCarryPlusN();
    Routine ChangeTypeCor(bool pregameBoost);
    Routine DestroyCor(Destruction how);
    Routine PlayDestruction(Destruction how);
    void PayPlusN();
    void HitSquare(Destruction how);
    int FirePowerup(eBlastType blastType);
    void BecomeNextType();

    std::unique_ptr<Busy> destroying;
};
BOOST_DESCRIBE_STRUCT(Item, (Component), ())

}  // namespace brisklane
