/*
 * Turns events on the board into images, sounds and shaking, mostly by looking them up in two
 * constant tables: one for single events and one for pairs of power-ups. `Play` and `PlayPair`
 * pick a row, `Start` plays its sounds and image, and `GameFieldAnim` then shakes the board. The
 * other methods work out their effects from their arguments, such as one rocket image per line or
 * a push on a piece's `Wobble`. Images without a time limit go through `Hold`, which ties their
 * life to a handle that the caller keeps.
 */
#include "board/effects/BoardCues.h"

#include "board/LevelManager.h"
#include "board/PieceColors.h"
#include "board/PowerupKinds.h"
#include "board/blasts/BlastData.h"
#include "board/effects/BlastEffects.h"
#include "board/effects/GameFieldAnim.h"
#include "board/effects/Wobble.h"
#include "board/pieces/PieceLook.h"
#include "engine/core/EnumTable.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

namespace {

// Names a sound either by a slot in `SoundBase` or by the name of a clip, and leaves the other one
// null. A default `Sound` has neither and is skipped by `Start`, so a row can fill none, one or
// both of its entries. The constructors are implicit so that the tables can write
// `&SoundBase::move` without braces.
struct Sound {
    constexpr Sound() = default;
    constexpr Sound(SoundBase::Slot slot, int most = 0) : slot(slot), most(most) {}
    constexpr Sound(const char* name, int most = 0) : name(name), most(most) {}
    SoundBase::Slot slot = nullptr;
    const char* name = nullptr;
    // How many of them may start at the same time, or 0 for any number.
    int most = 0;
};

constexpr float usualShakeDelay = 0.1f;

// Times are in seconds.
template <class What>
struct Row {
    // The key of the row. `PlayPair` compares it, but `Play` goes by the position in the table.
    What type;
    // An effect template, and how long it is shown.
    const char* image = nullptr;
    // Must not be 0 in a row with an image, because `Start` drops the reference from `PlayEffect`
    // and so couldn't destroy the image later.
    float seconds = 1;
    Sound sounds[2] = {};
    // Shakes the board as for this power-up. Pairs have entries of their own in content/clips/shakes.xml.
    ItemsTypes shake = ItemsTypes::NONE;
    // Counts for pairs too, although their `shake` stays `NONE`: `PlayPair` takes the delay from
    // the row and the types from its arguments.
    float shakeDelay = usualShakeDelay;
    SoundBase::Slot loop = nullptr;
    float loopTime = 0;
};

// Keep the rows in the order of the enum, because `Play` uses the value as an index: `PiecesSwap`
// is 1 and gets the second row.
constexpr Row<BoardCue> cues[] = {
    {.type = BoardCue::ClockStarts, .image = "time_start", .seconds = 1.2f, .sounds = {&SoundBase::alert}},
    {.type = BoardCue::PiecesSwap, .image = "swap", .seconds = 0.4f, .sounds = {&SoundBase::move}},
    {.type = BoardCue::WallIsHit, .image = "splinters", .seconds = 2, .sounds = {{&SoundBase::partitionBreak, 1}}},
    {.type = BoardCue::PropellerStarts,
     .image = "propeller_start",
     .sounds = {{&SoundBase::destroyFirecracker, 1}},
     .shake = ItemsTypes::PROPELLER},
    {.type = BoardCue::PropellerStrikes,
     .sounds = {{&SoundBase::explosion, 1}},
     .loop = &SoundBase::destroyPropeller,
     .loopTime = 1.6f},
    {.type = BoardCue::PropellerArrives, .image = "propeller_hit", .sounds = {{&SoundBase::destroyFirecracker, 1}}},
    {.type = BoardCue::BombStrikes, .sounds = {{&SoundBase::destroyExplosive, 1}, {&SoundBase::explosion, 1}}},
    {.type = BoardCue::TNTStrikes, .sounds = {{&SoundBase::destroyTNT, 1}, {&SoundBase::explosion, 1}}},
    {.type = BoardCue::RainbowPops, .image = "rainbow_pop", .sounds = {{"rainbow_pop", 1}}},
    {.type = BoardCue::RainbowEnds,
     .image = "rainbow",
     .seconds = 1.5f,
     .sounds = {"rainbow_explosion"},
     .shake = ItemsTypes::RAINBOW,
     .shakeDelay = 0},
    {.type = BoardCue::StarLands,
     .image = "meteor_hit",
     .seconds = 0.8f,
     .sounds = {&SoundBase::explosion},
     .shake = ItemsTypes::PROPELLER,
     .shakeDelay = 0},
};
// `Play` doesn't check its index, so a missing row would make it use the wrong row or read past
// the end.
static_assert(HasRowForEach<BoardCue>(cues));

struct PowerupPair {
    ItemsTypes first, second;
};
constexpr ItemsTypes anyRocket = ItemsTypes::HORIZONTAL_STRIPPED;
// Five kinds of power-ups give 5 * 6 / 2 = 15 pairs, each listed once and in one order. A new kind
// needs a row with itself and with each of the others. Without a row, `PlayPair` shows, plays and
// shakes nothing.
constexpr Row<PowerupPair> pairs[] = {
    {.type = {anyRocket, anyRocket}, .image = "pair_rockets", .sounds = {"pair_rockets"}},
    {.type = {ItemsTypes::EXPLOSIVE, anyRocket},
     .image = "pair_bomb_rocket",
     .sounds = {{&SoundBase::CmbExplosiveStriped, 1}}},
    {.type = {ItemsTypes::EXPLOSIVE, ItemsTypes::EXPLOSIVE},
     .image = "pair_bombs",
     .seconds = 1.5f,
     .sounds = {{&SoundBase::CmbExplosiveExplosive, 1}}},
    {.type = {ItemsTypes::PROPELLER, ItemsTypes::PROPELLER},
     .image = "pair_propellers",
     .sounds = {{&SoundBase::CmbFirecrackerFirecracker, 1}}},
    {.type = {ItemsTypes::PROPELLER, anyRocket},
     .image = "propeller_start",
     .sounds = {{&SoundBase::CmbFirecrackerStriped, 1}}},
    {.type = {ItemsTypes::PROPELLER, ItemsTypes::EXPLOSIVE},
     .image = "propeller_start",
     .sounds = {{&SoundBase::CmbExplosiveFirecracker, 1}}},
    {.type = {ItemsTypes::TNT, anyRocket}, .image = "tnt", .seconds = 1.5f, .sounds = {"pair_tnt_rocket"}},
    {.type = {ItemsTypes::TNT, ItemsTypes::EXPLOSIVE},
     .image = "pair_tnt_bomb",
     .seconds = 1.5f,
     .sounds = {"pair_tnt_bomb"}},
    {.type = {ItemsTypes::TNT, ItemsTypes::PROPELLER},
     .image = "pair_tnt_propeller",
     .seconds = 1.5f,
     .sounds = {"pair_tnt_propeller"}},
    {.type = {ItemsTypes::TNT, ItemsTypes::TNT}, .image = "pair_tnts", .seconds = 1.5f, .sounds = {"pair_tnts"}},
    {.type = {ItemsTypes::RAINBOW, ItemsTypes::RAINBOW},
     .image = "pair_rainbows",
     .seconds = 1.5f,
     .sounds = {"rainbow_explosion", {&SoundBase::CmbRainbowRainbow, 1}},
     .shakeDelay = 0},
    // The pinwheel's own blast adds all other effects of these pairs.
    {.type = {ItemsTypes::RAINBOW, anyRocket}, .sounds = {&SoundBase::boostRainbow}},
    {.type = {ItemsTypes::RAINBOW, ItemsTypes::EXPLOSIVE}, .sounds = {&SoundBase::boostRainbow}},
    {.type = {ItemsTypes::RAINBOW, ItemsTypes::PROPELLER}, .sounds = {&SoundBase::boostRainbow}},
    {.type = {ItemsTypes::RAINBOW, ItemsTypes::TNT}, .sounds = {&SoundBase::boostRainbow}},
};

// Leaves the shaking to its callers, because a single event takes the clip from its row and a pair
// takes it from the two types.
template <class What>
void Start(const Row<What>& row, BlastEffects& effects, Vec2 place, float degrees) {
    for (const Sound& sound : row.sounds) {
        if (sound.slot) SoundBase::PlayOneShot(sound.slot, sound.most);
        if (sound.name) SoundBase::PlayOneShot(AudioClip(sound.name), sound.most);
    }
    if (row.loop) SoundBase::PlayLoop(row.loop, row.loopTime);
    if (row.image) effects.PlayEffect(row.image, place, row.seconds, degrees);
}

// Returns a handle even if there is no image, as on a board that isn't rendered. The check of the
// weak reference covers this case, and also an image that was destroyed before the handle.
BoardCues::EffectHandle Hold(WeakRef<SceneObject> image) {
    return std::make_unique<Finally>([image] {
        if (image) image->Destroy();
    });
}

}  // namespace

void BoardCues::Play(BoardCue what, Vec2 place, float degrees) {
    const Row<BoardCue>& row = cues[static_cast<std::size_t>(what)];
    Start(row, *level.effects, place, degrees);
    if (row.shake != ItemsTypes::NONE) level.fieldAnim->ShakeGrid(row.shake, row.shakeDelay);
}

void BoardCues::PlayPair(ItemsTypes first, ItemsTypes second, Vec2 place) {
    // Treats rockets of different directions as equal, so `anyRocket` in the table matches them
    // all.
    const auto same = [](ItemsTypes one, ItemsTypes other) {
        return one == other || (IsTypeStrippedPowerup(one) && IsTypeStrippedPowerup(other));
    };
    for (const Row<PowerupPair>& row : pairs) {
        const PowerupPair& of = row.type;
        // Tries both orders. For EXPLOSIVE and TNT, the row {TNT, EXPLOSIVE} fails the first
        // comparison but matches the crossed one.
        if (!(same(of.first, first) && same(of.second, second)) && !(same(of.first, second) && same(of.second, first)))
            continue;
        Start(row, *level.effects, place, 0);
        // Passes the given types and not those of the row, so the clip can depend on the real
        // direction of a rocket.
        level.fieldAnim->ShakeGrid(first, second, row.shakeDelay);
        return;
    }
}

void BoardCues::ShowExplosion(ItemsTypes powerup, Vec2 place) {
    const PowerupKind* kind = FindPowerup(powerup);
    if (kind && kind->explosion) level.effects->ShowExplosion(place, kind->explosion);
    // Stands outside the check, so a power-up without an explosion image can still shake the
    // board.
    level.fieldAnim->ShakeGrid(powerup, usualShakeDelay);
}

void BoardCues::ShowRockets(const Square& centre, bool horizontal, int depth) {
    SoundBase::PlayOneShot(&SoundBase::strippedExplosion, 1);
    // A depth of 1 gives the lines -1, 0 and 1, and a depth of 0 only the line of the cell itself.
    for (int away = -depth; away <= depth; ++away) {
        const float shift = LevelView::squareWidth * static_cast<float>(away);
        // Neighbours of a horizontal rocket lie above and below it, so the shift goes to y. The
        // sum is still relative to the board and is converted to world coordinates afterwards.
        const Vec2 place = centre.Object().Position() + (horizontal ? Vec2{0, shift} : Vec2{shift, 0});
        level.effects->StrippedShow(level.GameField->ToWorld(place), horizontal);
    }
}

void BoardCues::ShowLayerBreak(SquareTypes kind, int layer, Vec2 place, int color, float scale) {
    level.effects->ShowShards(KindOf(kind).ShardsOf(layer), place, color, scale);
    SoundBase::PlaySquareDestroySnd(kind, layer);
}

// --- pieces that a blast passes

void BoardCues::Push(Item& item, Vec2 force, float delay, const BlastData& blast) {
    if (!item.look) return;
    SceneObject& image = item.look->Object();
    // Reuses the component of an earlier push, so that overlapping pushes add up in one spring.
    // Two of them would both set the position of the image.
    Wobble* wobble = image.Get<Wobble>();
    if (!wobble) wobble = &image.Add<Wobble>();
    wobble->Push(force, delay, blast);
}

void BoardCues::EndPush(Item& item) {
    if (Wobble* wobble = item.look ? item.look->Object().Get<Wobble>() : nullptr) wobble->End();
}

// --- pinwheels

BoardCues::EffectHandle BoardCues::ShowRainbowCharge(Item& rainbow, ItemsTypes gives, int color) {
    const WeakRef<SceneObject> shown = level.effects->PlayEffect("rainbow_blast", rainbow.square->Position(), 0);
    if (Skeleton* figure = shown ? shown->GetInChildren<Skeleton>() : nullptr) {
        // The effect takes the place of the piece's own image. Destroying the handle only removes
        // the effect and doesn't make the piece visible again.
        rainbow.SetVisible(false);
        // A power-up goes before a colour. If neither is found, the figure keeps the skin it has.
        if (const PowerupKind* kind = FindPowerup(gives))
            figure->SetSkin(kind->look);
        else if (const PieceColor* of = FindColor(color))
            figure->SetSkin(of->name);
        figure->Play("rainbow_blast");
        figure->Queue("rainbow_shine", true);
    }
    return Hold(shown);
}

void BoardCues::ShowRainbowRay(Vec2 from, Vec2 to, float seconds, int color) {
    SoundBase::PlayOneShot(AudioClip("rainbow_ray"), 1);
    level.effects->ShowRay(from, to, seconds, BlastEffects::LightOf(color));
}

BoardCues::EffectHandle BoardCues::ShowPieceGlow(Vec2 place) {
    return Hold(level.effects->PlayEffect("rainbow_glow", place, 0));
}

}  // namespace brisklane
