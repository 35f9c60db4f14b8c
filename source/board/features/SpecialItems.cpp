/*
 * Creates special pieces, takes their layers off and draws what is left, and also handles the
 * badges for extra moves or seconds. Each special piece owns a copy of its prefab in `siInst`, and
 * the last layer in that copy is the visible one. ProcessSpecialItemHit picks the layer, settles
 * the goal and level counts, and lets RemoveLayer change the data and refresh the image. Images
 * are found by their name under the piece's look, so a piece without a look still follows the same
 * rules.
 */
#include "board/features/SpecialItems.h"

#include "board/FindPrefab.h"
#include "board/LevelManager.h"
#include "board/effects/BlastEffects.h"
#include "board/goals/GoalKinds.h"
#include "board/panel/GoalIcon.h"
#include "board/pieces/AddSprite.h"
#include "board/pieces/DrawOrder.h"
#include "board/pieces/PieceLook.h"
#include "engine/core/Log.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Tween.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

namespace {

constexpr float clrChangePeriod = 1;
// New images use orders up to 3 above `orderPiece`. The lowest old part starts at 1, so a lift of
// 4 puts it at 5, in front of them all.
constexpr int fadingLift = 4;
constexpr float plusNFlight = 1;
constexpr float plusNRise = 1.2f;

constexpr float pieceScale = 0.6f;
constexpr Vec2 insidePlace{0, -0.25f};
constexpr Vec2 badgePlace{0.68f, -0.62f};
constexpr Vec2 plusNPlace{0.2f, -0.32f};
constexpr float plusNScale = 0.72f;
constexpr const char* specialName = "SpecialItem";
constexpr const char* plusNName = "PlusN";

SceneObject* ImageOf(const Item& item, const char* name) {
    return item.look ? item.look->Object().Find(name) : nullptr;
}

}  // namespace

// --- special pieces

void SpecialItems::CreateSpecialItem(Item& item, int prefabIndx, int startAtLayer, int startAtClr) {
    const SpecialItemPrefab* prefab = FindPrefab(SpecialItemPrefabs(), prefabIndx);
    if (!prefab) {
        LogError("There is no special piece {}", prefabIndx);
        prefab = &SpecialItemPrefabs().front();
    }
    item.currentType = ItemsTypes::SPECIAL;
    // The piece needs its own copy because hits erase layers from it.
    item.siInst = std::make_unique<SpecialItemPrefab>(*prefab);
    SpecialItemPrefab& special = *item.siInst;
    // Layer numbers start at 0. For a piece with 3 layers, a start at 1 keeps 2 layers, a start at
    // 9 keeps all 3, and a negative start keeps 1.
    special.layers.resize(std::clamp<std::size_t>(std::max(startAtLayer, 0) + 1, 1, special.layers.size()));
    if (special.type == SpecialItemType::SingleStageColorChanging) {
        special.layers.back().matchColor = std::clamp(startAtClr, 0, maxColors - 1);
        const std::vector<int> colors = level.GetProbableColors();
        // This only moves on if the level doesn't generate the wanted colour. It skips the redraw,
        // because the image is replaced below anyway.
        UpdateColorChangerLayers(item, std::ranges::count(colors, startAtClr) == 0, true);
    }
    // Show keeps an image that already has this name, so the one from an earlier special piece
    // must go first.
    if (SceneObject* old = ImageOf(item, specialName)) old->Destroy();
    item.Show();
}

SpecialItems::HitResult SpecialItems::ProcessSpecialItemHit(Item& item, bool byPowerup, int matchClr) {
    // An ordinary piece has no layers to protect it, so the hit destroys it.
    if (!item.siInst) return {true, true};
    SpecialItemPrefab& special = *item.siInst;
    int layer = byPowerup ? special.TopLayer() : special.LayerHitByMatch(matchClr);
    if (layer < 0) return {false, false};

    // One hit takes both layers here: the upper one breaks, and the code below then treats the
    // remaining one as the last.
    if (special.collectOnReveal && special.layers.size() == 2) {
        RemoveLayer(item, layer, true);
        layer = 0;
    }
    bool collected = false;
    // This has to be settled before the layer is removed, since it decides whether the layer
    // breaks with an effect. Kinds without a collectable, and pieces whose goal is already met, do
    // break.
    if (special.layers.size() == 1) {
        if (SpecialItemConfig* config = level.LC.FindSpecialItemConfig(special.type, special.prefabIndx))
            --config->totalOnGrid;
        const TargetData* goal = level.LC.FindTarget(KindOf(special.type).goal);
        collected = special.hasCollectable && goal && goal->left > 0;
    }
    // A piece that flies to its goal doesn't break.
    RemoveLayer(item, layer, !collected);
    return {true, special.layers.empty()};
}

void SpecialItems::RemoveLayer(Item& item, int layer, bool withEffect) {
    auto& layers = item.siInst->layers;
    // This is a copy, because erasing would invalidate a reference. `collected` is overwritten
    // each time and so ends up with the last layer.
    const SpecialLayer gone = item.siInst->collected = layers[layer];
    layers.erase(layers.begin() + layer);
    if (withEffect) {
        level.effects->ShowShards(gone.shards, item.Object().WorldPosition(), gone.matchColor);
        SoundBase::PlayOneShot(AudioClip(gone.sound), 1);
    }
    if (layers.empty()) return;
    ShowTopLayer(item);
    // ShowTopLayer has renamed the old image, so this finds the new one. If a match removed a
    // lower layer, the top layer is the same as before but still reacts.
    if (SceneObject* image = ImageOf(item, specialName)) {
        auto& reaction = image->Add<ClipPlayer>();
        reaction.clips = {"pieces"};
        reaction.Play(layers.back().reaction);
    }
}

void SpecialItems::UpdateColorChangerLayers(Item& item, bool bChangeClr, bool bInstant) {
    if (item.siInst->type != SpecialItemType::SingleStageColorChanging) return;
    auto& layers = item.siInst->layers;
    const std::vector<int> colors = level.GetProbableColors();
    if (!bChangeClr || colors.empty() || layers.empty()) return;
    // Use the next colour of the level. After the last one, start with the first one again.
    const auto next = std::ranges::upper_bound(colors, layers.back().matchColor);
    // The colours must be sorted upwards for this search. With 0, 2 and 5, a piece of colour 2
    // turns to 5, and one of colour 5 turns to 0.
    const int color = next == colors.end() ? colors.front() : *next;
    // If the level has a single colour, the piece would only fade into itself.
    if (layers.back().matchColor == color) return;
    for (SpecialLayer& layer : layers) layer.matchColor = color;
    if (!bInstant) ShowTopLayer(item, clrChangePeriod);
}

// --- images

void SpecialItems::Show(Item& item) {
    // Only adds images that aren't there yet, so repeated calls don't stack them.
    if (!item.look) return;
    if (item.siInst && !item.siInst->layers.empty() && !ImageOf(item, specialName)) ShowTopLayer(item);
    if (item.plusNVal > 0 && !ImageOf(item, plusNName)) {
        item.look->SyncVisibility(AddSprite(item.look->Object(), fmt::format("board/plus_{}", item.plusNVal),
                                            orderPiece + 3, plusNPlace, plusNScale, plusNName));
    }
}

void SpecialItems::ShowTopLayer(Item& item, float fadeTime) {
    if (!item.look) return;
    if (SceneObject* old = ImageOf(item, specialName)) {
        // The old image may live on while it fades. Without the new name, later searches could
        // find it instead of its successor.
        old->name = "Old";
        if (fadeTime > 0) {
            // Keep the old image on top of the new one while it fades.
            for (const auto& part : old->Children()) part->Need<SpriteRenderer>().order += fadingLift;
            Tween::Fade(*old, 0, fadeTime, {.end = [old = WeakRef(old)] { old->Destroy(); }});
        } else {
            old->Destroy();
        }
    }
    const SpecialLayer& layer = item.siInst->layers.back();
    SceneObject& image = SceneObject::Create(specialName, &item.look->Object());
    image.SetScale(pieceScale);
    // The coloured piece is drawn in front of the layer, which comes next with a lower order.
    if (layer.matchColor >= 0)
        AddSprite(image, GetTargetSprite(GetItemTarget(layer.matchColor)), orderPiece + 2, insidePlace, insideScale);
    AddSprite(image, layer.sprite, orderPiece + 1);
    if (KindOf(item.siInst->type).byPowerupOnly) AddSprite(image, "board/power_only", orderPiece + 3, badgePlace);
    item.look->SyncVisibility(image);
}

// --- extra moves and seconds

void SpecialItems::AddPlusN(Item& item, int plusNIndx) {
    // An index outside the table gives its first or last value.
    item.plusNVal = plusNVals[std::clamp(plusNIndx, 0, static_cast<int>(std::size(plusNVals)) - 1)];
    Show(item);
}

void SpecialItems::RemovePlusNOverlay(Item& item) {
    item.plusNVal = 0;
    if (SceneObject* badge = ImageOf(item, plusNName)) badge->Destroy();
}

int SpecialItems::CollectPlusN(Item& item) {
    if (SceneObject* badge = ImageOf(item, plusNName)) {
        // The badge moves to the game field so that it can finish its flight after the piece is
        // gone. It grows during the first third, fades during the second half and is destroyed
        // when the rise ends.
        badge->SetParent(level.GameField.Get());
        badge->Need<SpriteRenderer>().order = orderFlying;
        Tween::Scale(*badge, badge->Scale() * 1.6f, plusNFlight / 3, {.ease = Ease::OutBack});
        Tween::Fade(*badge, 0, plusNFlight / 2, {.ease = Ease::InQuad, .delay = plusNFlight / 2});
        Tween::Move(*badge, badge->Position() + Vec2{0, plusNRise}, plusNFlight,
                    {.ease = Ease::OutQuad, .end = [flying = WeakRef(badge)] { flying->Destroy(); }});
    }
    // The value is cleared as it is returned, so a second call gives 0.
    return std::exchange(item.plusNVal, 0);
}

}  // namespace brisklane
