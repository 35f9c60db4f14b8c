/*
 * Shows one booster before a level and records the player's choice in MetaIngameDataBridge, where
 * the picked boosters and the free one are kept. Show sets the kind; Refresh then works out the
 * stock and redraws the whole cell from it. A tap is handled according to that stock, and each
 * change of the choice ends in another Refresh. Refresh isn't just drawing: an infinite booster is
 * picked there without a tap.
 */
#include "level_screens/before_level/BoosterCell.h"

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"
#include "game/boosters/InfiniteBoosterManager.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/BoostersList.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"
#include "game/timers/CountDownTimer.h"
#include "level_screens/boosters/BuyBoosterPopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(BoosterCell);

namespace {

// The order matters: a locked booster stays locked even while an infinite one is active. With an
// unlock level of 10, a player at level 9 sees it locked, and at level 10 it is open.
BoosterCell::Stock StockOf(const BoosterData& booster) {
    if (Player().CurrentMatchThreeLevel < booster.UnlockLevel) return BoosterCell::Stock::Locked;
    if (InfiniteBoosterManager::IsActive(booster.BoostType)) return BoosterCell::Stock::Infinite;
    return Player().BoosterQuantity(booster.BoostType) < 1 ? BoosterCell::Stock::None : BoosterCell::Stock::Some;
}

}  // namespace

// Update the count after every change, because the player can buy boosters in a shop over this popup.
void BoosterCell::Wake() {
    Player().BoosterCountUpdate.Add(WeakRef<WeakRefTarget>(this), [this](BoostType changed, bool) {
        // The event reports all kinds of boosters, but this cell shows one.
        if (changed == kind) Refresh();
    });
}

void BoosterCell::Show(BoostType booster) {
    kind = booster;
    Object().name = boost::describe::enum_to_string(booster, "");
    Refresh();
}

void BoosterCell::Refresh() {
    // The result is used without a check, so `kind` must be a booster that the configuration
    // lists.
    const BoosterData* booster = LoadedGameConfigurations::Instance().boosterConfig->Find(kind);
    stock = StockOf(*booster);
    if (stock == Stock::Infinite) TakeInfinite();

    // The free booster hides both the count and the buy button, and always looks selected, even if
    // the player owns none.
    const bool isFree = kind == MetaIngameDataBridge::Instance().FreeBooster;
    // If no picture is found, the icon keeps the one it has.
    if (const Sprite picture = Sprite::Find(booster->SpritePathPreGame)) icon->sprite = picture;
    icon->Object().SetActive(stock != Stock::Locked);
    badge->SetActive(stock == Stock::Some && !isFree);
    count->text = std::to_string(Player().BoosterQuantity(kind));
    buy->SetActive(stock == Stock::None && !isFree);
    selected->SetActive(isFree ||
                        (stock == Stock::Some && MetaIngameDataBridge::Instance().PreGameBoosterContains(kind)));
    free->SetActive(isFree);
    cover->SetActive(stock == Stock::Locked);
    unlockLevel->text = LanguageManager::Instance().GetFormattedText("strUnlockLevel", booster->UnlockLevel);
    infinite->SetActive(stock == Stock::Infinite);
}

// Adds the booster both to the picked ones and to the infinite ones. When the time runs out, the
// pick is removed, and Refresh works out the stock again, which may now be Some or None.
void BoosterCell::TakeInfinite() {
    MetaIngameDataBridge::Instance().AddPreGameBooster(kind);
    MetaIngameDataBridge::Instance().AddPreGameInfiniteBooster(kind);
    infinite->SetActive(true);
    timeLeft->AddListner([self = WeakRef(this)] {
        MetaIngameDataBridge::Instance().RemovePreGameBooster(self->kind);
        self->Refresh();
    });
    timeLeft->SetUTCTime(InfiniteBoosterManager::GetEndTime(kind));
}

void BoosterCell::SelectFree() {
    // Drops an earlier pick of the same kind, so the booster isn't taken twice, once from the
    // player's stock and once for free.
    MetaIngameDataBridge::Instance().RemovePreGameBooster(kind);
    MetaIngameDataBridge::Instance().FreeBooster = kind;
    SoundBase::PlayPreLevelBoosterSelectSound();
    Refresh();
}

void BoosterCell::OnPressed() {
    // A free booster can't be put back by a tap.
    if (kind == MetaIngameDataBridge::Instance().FreeBooster) return;
    switch (stock) {
        case Stock::Locked:
            break;
        case Stock::Infinite:
            TextFeedbackManager::ShowToast("strInfiniteActiveInfo",
                                           LanguageManager::Instance().GetTextFromID(
                                               LoadedGameConfigurations::Instance().boosterConfig->Find(kind)->Title));
            break;
        case Stock::None:
            Buy();
            break;
        case Stock::Some:
            Toggle();
            break;
    }
}

// Called for a tap on a booster in stock and after a purchase. The choice is read from the bridge
// each time, so the cell has no copy that could differ.
void BoosterCell::Toggle() {
    if (MetaIngameDataBridge::Instance().PreGameBoosterContains(kind))
        MetaIngameDataBridge::Instance().RemovePreGameBooster(kind);
    else
        MetaIngameDataBridge::Instance().AddPreGameBooster(kind);
    SoundBase::PlayPreLevelBoosterSelectSound();
    Refresh();
}

void BoosterCell::Buy() {
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    // Runs after the purchase, when the cell may be gone. Refresh updates the stock first, and
    // Toggle then selects the new booster, so the player needn't tap again.
    const auto bought = [self = WeakRef(this)] {
        if (!self) return;
        self->Refresh();
        self->Toggle();
    };
    BuyBoosterPopup::Open(kind, bought);
}

}  // namespace brisklane
