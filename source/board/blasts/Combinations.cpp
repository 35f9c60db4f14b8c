#include "board/blasts/Combinations.h"

#include "board/Areas.h"
#include "board/LevelManager.h"
#include "board/blasts/BlastEffects.h"
#include "board/blasts/GameFieldAnim.h"
#include "board/blasts/PowerupBlasts.h"
#include "board/goals/Score.h"
#include "board/propellers/PropellerManager.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

namespace {

constexpr float shakeDelay = 0.1f;
constexpr int twoBombsRadius = 3;
constexpr int tntRadius = 3;
// In cells: a TNT and a propeller clear a disc.
constexpr float discRadius = 3.55f;
constexpr float longShow = 1.5f;

// Of rockets, bombs and rainbows among themselves, and of a propeller with a rainbow. Others add nothing of their own.
constexpr int scoreForPair = 100;

int ScoreWithRainbow(ItemsTypes partner) { return partner == ItemsTypes::TNT ? 0 : scoreForPair; }

}  // namespace

bool Combinations::Run(Item& dragged, Item* switched) {
    const SwapEffect effect =
        ChooseCombination(dragged.currentType, switched ? std::optional(switched->currentType) : std::nullopt);
    Item& item1 = effect.switchedFirst ? *switched : dragged;
    Item* item2 = effect.switchedFirst ? &dragged : switched;
    switch (effect.combination) {
        case SwapCombination::None:
            return false;
        case SwapCombination::ChocoRainbow:
            return CheckChocoRainbow(item1, item2);
        case SwapCombination::FirecrackerAndFirecracker:
            FirecrackerAndFirecracker(item1, *item2);
            break;
        case SwapCombination::FirecrackerSwitch:
            FirecrackerSwitch(item1, item2);
            break;
        case SwapCombination::TNTSwitch:
            TNTSwitch(item1, item2);
            break;
        case SwapCombination::TNTAndTNT:
            TNTAndTNT(item1, *item2);
            break;
        case SwapCombination::StrippedAndStripped:
            StrippedAndStripped(item1, *item2);
            break;
        case SwapCombination::SwitchStripped:
            item1.DestroyItem({.showScore = false, .byPowerup = true, .blastSq = item1.square});
            break;
        case SwapCombination::ExplosiveAndExplosive:
            ExplosiveAndExplosive(item1, *item2);
            break;
        case SwapCombination::SwitchExplosive:
            if (item2 && IsTypeStrippedPowerup(item2->currentType))
                ExplosiveAndStripped(item1, *item2);
            else
                item1.DestroyItem({.blastSq = item1.square});
            break;
    }
    return true;
}

Item& Combinations::Dragged(Item& otherwise) const {
    Item* dragged = level.turn.lastDraggedItem.Get();
    return dragged && dragged->square ? *dragged : otherwise;
}

void Combinations::PopupScore(int points, const Item& at) {
    level.score->PopupScore(points, at.Object().WorldPosition(), at.COLOR);
}

// --- rainbows

bool Combinations::CheckChocoRainbow(Item& item1, Item* item2) {
    if (item1.currentType != ItemsTypes::RAINBOW) return false;
    if (!item2 || item2->currentType == ItemsTypes::NONE) {
        item1.DestroyColor_ItemSwapped = item2;
        item1.DestroyItem({.showScore = false, .explEffect = true, .sendBlockHit = true});
        return true;
    }
    if (!IsTypePowerup(item2->currentType)) return false;
    if (item2->currentType == ItemsTypes::RAINBOW)
        RainbowAndRainbow(item1, *item2);
    else
        RainbowAndPowerup(item1, *item2);
    return true;
}

void Combinations::RainbowAndRainbow(Item& item1, Item& item2) {
    Item& dragged = Dragged(item1);
    Square& centre = *dragged.square;
    item1.powerupProcessed = item2.powerupProcessed = true;
    PopupScore(scoreForPair, dragged);
    level.effects->PlayEffect("pair_rainbows", centre.Position(), longShow);
    SoundBase::PlayOneShot(AudioClip("rainbow_explosion"));
    level.fieldAnim->ShakeGrid(ItemsTypes::RAINBOW, ItemsTypes::RAINBOW, 0);
    // The board breaks in a wave.
    for (Item* item : level.GetItems()) level.blasts->PowerupReflection(*item, &centre, eBlastType::Rainbow_Rainbow);
    DestroyDoubleRainbow(&centre);
}

void Combinations::DestroyDoubleRainbow(Ref<Square> centre) {
    SoundBase::PlayOneShot(&SoundBase::CmbRainbowRainbow, 1);
    for (Square* square : level.GetSquaresArray()) {
        if (square->IsEmptyHole()) continue;
        if (Item* item = square->item.Get(); item && item->currentType != ItemsTypes::INGREDIENT)
            item->DestroyItem(
                {.explEffect = true, .byPowerup = true, .blastSq = centre, .blastType = eBlastType::Rainbow_Rainbow});
        else
            square->DestroyBlock(
                {.byPowerup = true, .blastSq = centre, .blastType = eBlastType::Rainbow_Rainbow, .bSendItemHit = true});
    }
}

// The rainbow gives its partner's power to all pieces of a colour, and the partner goes off with them.
void Combinations::RainbowAndPowerup(Item& item1, Item& item2) {
    Item& dragged = Dragged(item1);
    if (&dragged != &item1) {
        // It acts from the cell to which the player dragged.
        std::swap(item1.square, item2.square);
        item1.square->item = &item1;
        item2.square->item = &item2;
    }
    item2.SetVisible(false);
    SoundBase::PlayOneShot(&SoundBase::boostRainbow);
    item1.DestroyColor_ItemSwapped = &item2;
    level.score->PopupScore(ScoreWithRainbow(item2.currentType), item1.Object().WorldPosition(), dragged.COLOR);
    item1.DestroyItem({.showScore = false, .explEffect = true});
}

// --- propellers

void Combinations::FirecrackerAndFirecracker(Item& item1, Item& item2) {
    Square& centre = *item1.square;
    Square& other = *item2.square;
    item1.powerupProcessed = item2.powerupProcessed = true;
    SoundBase::PlayOneShot(&SoundBase::CmbFirecrackerFirecracker, 1);
    level.effects->PlayEffect("pair_propellers", centre.Position());
    level.blasts->BlastCross(centre, true);
    for (Square* source : {&centre, &other, static_cast<Square*>(nullptr)})
        level.propellers->CreatePropeller(source, centre.Position());
}

void Combinations::FirecrackerSwitch(Item& item1, Item* item2) {
    const ItemsTypes carried = item2 ? item2->currentType : ItemsTypes::EMPTY;
    const bool bomb = carried == ItemsTypes::EXPLOSIVE;
    if (!bomb && !IsTypeStrippedPowerup(carried)) {
        item1.DestroyItem({.blastSq = item1.square});
        return;
    }
    Square& centre = *Dragged(item1).square;
    item1.powerupProcessed = item2->powerupProcessed = true;
    SoundBase::PlayOneShot(bomb ? &SoundBase::CmbExplosiveFirecracker : &SoundBase::CmbFirecrackerStriped, 1);
    level.effects->PlayEffect("propeller_start", centre.Position());
    level.blasts->BlastCross(centre, true);
    level.propellers->CreatePropeller(&centre, centre.Position(), 0, carried);
}

// --- TNT

void Combinations::TNTSwitch(Item& item1, Item* item2) {
    const ItemsTypes partner = item2 ? item2->currentType : ItemsTypes::EMPTY;
    if (IsTypeStrippedPowerup(partner)) {
        TNTAndStripped(item1, *item2);
    } else if (partner == ItemsTypes::EXPLOSIVE) {
        level.fieldAnim->ShakeGrid(ItemsTypes::TNT, ItemsTypes::EXPLOSIVE, shakeDelay);
        SoundBase::PlayOneShot(AudioClip("pair_tnt_bomb"));
        level.effects->PlayEffect("pair_tnt_bomb", item1.square->Position(), longShow);
        item2->powerupProcessed = true;
        DetonateTNTAndTNTPhase(item1);
        item1.DestroyItem();
    } else if (partner == ItemsTypes::PROPELLER) {
        TNTAndPropeller(item1);
    } else {
        level.blasts->DestroyTNT(item1);
    }
}

void Combinations::TNTAndPropeller(Item& item1) {
    const Square& centre = *item1.square;
    level.fieldAnim->ShakeGrid(ItemsTypes::TNT, ItemsTypes::PROPELLER, shakeDelay);
    SoundBase::PlayOneShot(AudioClip("pair_tnt_propeller"));
    level.effects->PlayEffect("pair_tnt_propeller", centre.Position(), longShow);
    std::vector<Ref<Item>> reached;
    for (Square* square : level.GetSquaresArray()) {
        const float across = static_cast<float>(square->col - centre.col);
        const float along = static_cast<float>(square->row - centre.row);
        if (square->IsEmptyHole() || std::hypot(across, along) > discRadius) continue;
        square->Highlight(square->item.Get(), false);
        if (Item* victim = level.blasts->VictimOn(*square)) reached.emplace_back(victim);
    }
    for (const Ref<Item>& item : reached)
        if (item) item->DestroyItem();
    item1.DestroyItem();
}

// The rocket's line, and five of the other direction.
void Combinations::TNTAndStripped(Item& item1, Item& item2) {
    const ItemsTypes rocket = item2.currentType;
    const bool horizontal = rocket == ItemsTypes::HORIZONTAL_STRIPPED;
    Square& centre = *Dragged(item1).square;
    item1.powerupProcessed = item2.powerupProcessed = true;
    SoundBase::PlayOneShot(AudioClip("pair_tnt_rocket"));
    level.effects->PlayEffect("tnt", centre.Position(), longShow);
    level.blasts->BlastLines(centre, !horizontal, 0, true);
    level.blasts->BlastLines(centre, horizontal, 2, true);
    level.fieldAnim->ShakeGrid(ItemsTypes::TNT, rocket, shakeDelay);
}

void Combinations::DetonateTNTAndTNTPhase(Item& item) {
    for (Cell cell : GetItemsAround(level.Board(), item.square->cell, tntRadius))
        if (Item* victim = level.blasts->VictimOn(*level.GetSquare(cell)); victim && victim != &item)
            victim->DestroyItem();
}

bool Combinations::DetonateTNTAndTNTPhase2() {
    const Ref<Item> item = std::exchange(secondPhase, nullptr);
    if (!item) return false;
    // Without matches since the first blast its hits would still shield these cells, and the TNT would stay for good.
    for (Square* square : level.GetSquaresArray()) square->ClearLastHitMoveID();
    DetonateTNTAndTNTPhase(*item);
    item->DestroyItem();
    return true;
}

void Combinations::TNTAndTNT(Item& item1, Item& item2) {
    item2.powerupProcessed = true;
    level.effects->PlayEffect("pair_tnts", item1.square->Position(), longShow);
    DetonateTNTAndTNTPhase(item1);
    secondPhase = &item1;
    level.fieldAnim->ShakeGrid(ItemsTypes::TNT, ItemsTypes::TNT, shakeDelay);
    SoundBase::PlayOneShot(AudioClip("pair_tnts"));
}

// --- rockets and bombs

void Combinations::StrippedAndStripped(Item& item1, Item& item2) {
    Item& dragged = Dragged(item1);
    Square& centre = *dragged.square;
    item1.powerupProcessed = item2.powerupProcessed = true;
    PopupScore(scoreForPair, dragged);
    SoundBase::PlayOneShot(AudioClip("pair_rockets"));
    level.effects->PlayEffect("pair_rockets", centre.Position());
    level.fieldAnim->ShakeGrid(item1.currentType, item2.currentType, shakeDelay);
    level.blasts->BlastLines(centre, true, 0, false);
    level.blasts->BlastLines(centre, false, 0, false);
}

void Combinations::ExplosiveAndStripped(Item& item1, Item& item2) {
    Item& dragged = Dragged(item1);
    Square& centre = *dragged.square;
    item1.powerupProcessed = item2.powerupProcessed = true;
    level.effects->PlayEffect("pair_bomb_rocket", centre.Position());
    level.fieldAnim->ShakeGrid(ItemsTypes::EXPLOSIVE, item2.currentType, shakeDelay);
    SoundBase::PlayOneShot(&SoundBase::CmbExplosiveStriped, 1);
    PopupScore(scoreForPair, dragged);
    level.blasts->BlastLines(centre, true, 1, false);
    level.blasts->BlastLines(centre, false, 1, false);
}

void Combinations::ExplosiveAndExplosive(Item& item1, Item& item2) {
    constexpr eBlastType blastType = eBlastType::Explosive_Explosive;
    Item& dragged = Dragged(item1);
    Square& centre = *dragged.square;
    item1.powerupProcessed = item2.powerupProcessed = true;
    level.effects->PlayEffect("pair_bombs", centre.Position(), longShow);
    SoundBase::PlayOneShot(&SoundBase::CmbExplosiveExplosive, 1);
    if (const BlastData* blast = level.effects->GetBlastDataFromType(blastType))
        level.blasts->ReflectAround(centre, blast->radiusRange, blastType);
    for (Square* square : level.SquaresOf(GetSquaresAround(level.Board(), centre.cell, twoBombsRadius)))
        level.blasts->Hit(*square, centre, blastType);
    PopupScore(scoreForPair, dragged);
    level.fieldAnim->ShakeGrid(ItemsTypes::EXPLOSIVE, ItemsTypes::EXPLOSIVE, shakeDelay);
}

}  // namespace brisklane
