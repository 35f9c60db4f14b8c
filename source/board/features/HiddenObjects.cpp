/*
 * Keeps the objects that lie under a level's blocks and uncovers an object once its cells are
 * EMPTY. LoadHiddenObjects fills the list from the level, and CreateImages then hangs an image on
 * the upper left cell of each object, so it has to run second. CheckIfHiddenObjectsRevealed takes
 * finished objects out of the list and passes them to Reveal, which plays the effect, reports to
 * the goals and shows the score. The queries read the same list, so they only see what is still
 * buried.
 */
#include "board/features/HiddenObjects.h"

#include <cmath>

#include "board/FindPrefab.h"
#include "board/LevelManager.h"
#include "board/effects/BlastEffects.h"
#include "board/features/HiddenObjectPrefab.h"
#include "board/goals/Goals.h"
#include "board/goals/Score.h"
#include "board/pieces/DrawOrder.h"
#include "board/pieces/SquareLook.h"

namespace brisklane {

namespace {

// The number must be in `hiddenObjectPrefabs`, because the result of the search is dereferenced
// here.
const HiddenObjectPrefab& PrefabOf(const HiddenObjectText& text) {
    return *FindPrefab(hiddenObjectPrefabs, text.prefabIndx);
}

}  // namespace

void HiddenObjectManager::LoadHiddenObjects() {
    hiddenObjects.clear();
    for (const HiddenObjectText& text : level.LC.hiddenObjects) hiddenObjects.push_back({text, {}});
}

std::vector<Square*> HiddenObjectManager::SquaresOf(const HiddenObject& object) const {
    const HiddenObjectPrefab& prefab = PrefabOf(object.text);
    const Coord at = object.text.at;
    std::vector<Square*> squares;
    // Cells that are missing or None are left out, so an object that overlaps a gap only waits for
    // its other cells.
    for (int col = at.col; col < at.col + prefab.colSpan; ++col)
        for (int row = at.row; row < at.row + prefab.rowSpan; ++row)
            if (Square* square = level.GetSquare(col, row); square && !square->IsNone()) squares.push_back(square);
    return squares;
}

// Returns the middle of the object, relative to its upper left cell.
Vec2 HiddenObjectManager::MiddleOf(const HiddenObject& object) const {
    const HiddenObjectPrefab& prefab = PrefabOf(object.text);
    // Rows go down while y goes up, hence the minus. A trowel of 1 by 2 cells moves down by half a
    // cell and not sideways.
    return {(prefab.colSpan - 1) * LevelView::squareWidth / 2, -(prefab.rowSpan - 1) * LevelView::squareHeight / 2};
}

void HiddenObjectManager::CreateImages() {
    for (HiddenObject& object : hiddenObjects) {
        const Square& anchor = *level.GetSquare(object.text.at.col, object.text.at.row);
        SceneObject& image = SceneObject::Create("HiddenObject", &anchor.Object());
        image.SetPosition(MiddleOf(object));
        auto& renderer = image.Add<SpriteRenderer>();
        renderer.sprite = PrefabOf(object.text).sprite;
        renderer.order = orderHiddenObject;
        object.image = &image;
    }
}

bool HiddenObjectManager::CheckIfHiddenObjectsRevealed() {
    std::vector<HiddenObject> revealed;
    // Finished objects are copied and leave the list before the first Reveal, so goals and effects
    // that query this manager no longer find them.
    std::erase_if(hiddenObjects, [&](const HiddenObject& object) {
        for (const Square* square : SquaresOf(object))
            if (square->Type() != SquareTypes::EMPTY) return false;
        revealed.push_back(object);
        return true;
    });
    for (const HiddenObject& object : revealed) Reveal(object);
    return !revealed.empty();
}

void HiddenObjectManager::Reveal(const HiddenObject& object) {
    const HiddenObjectPrefab& prefab = PrefabOf(object.text);
    Square& anchor = *level.GetSquare(object.text.at.col, object.text.at.row);
    const Vec2 middle = anchor.Object().ToWorld(MiddleOf(object));
    level.effects->PlayEffect("reveal", middle);
    const bool taken = level.goals->CheckCollectedHiddenObjectTarget(anchor, object.image.Get(), prefab.sprite);
    // If the goals didn't take the object, its image tumbles in front of the board instead. An
    // object without an image still counts for goals and score.
    if (object.image && taken) {
        object.image->Destroy();
    } else if (object.image) {
        object.image->Need<SpriteRenderer>().order = orderFlying;
        level.ShowOnBoard(SquareLook::Tumble(object.image));
    }
    level.score->PopupScore(scoreForHiddenObject, middle);
}

bool HiddenObjectManager::HasHiddenObjectBelow(const Square& square) const {
    return std::ranges::any_of(
        hiddenObjects, [&](const HiddenObject& object) { return std::ranges::count(SquaresOf(object), &square) > 0; });
}

std::vector<HiddenObjectText> HiddenObjectManager::Remaining() const {
    std::vector<HiddenObjectText> texts;
    for (const HiddenObject& object : hiddenObjects) texts.push_back(object.text);
    return texts;
}

float HiddenObjectManager::GetPartialCompletion(TargetType type) const {
    if (type != TargetType::HIDDEN_OBJECT || hiddenObjects.empty()) return 0;
    int layers = 0;
    for (const HiddenObject& object : hiddenObjects)
        for (const Square* square : SquaresOf(object)) layers += square->Blocks();
    // The value halves for each layer per object: 2 objects under 3 layers in total give 2^-1.5,
    // about 0.35. With no layers left it is 1.
    return std::exp2(-static_cast<float>(layers) / static_cast<float>(hiddenObjects.size()));
}

}  // namespace brisklane
