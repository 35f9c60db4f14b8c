/*
 * Runs the shared part of a popup that starts a level: its contents, the offer of a free booster
 * for an ad, and the two ways out. A derived class calls ShowContents first and OfferFreeBooster
 * after it, because the offer depends on the cells in the row. The level's scene starts loading
 * once the popup is open, and EnterLevel hands it to the loading screen. ClosePopup drops the
 * selected boosters instead, after a question if a free one would be lost.
 */
#include "level_screens/before_level/LevelEntryPopup.h"

#include "engine/device/Input.h"
#include "engine/draw/Image.h"
#include "engine/scene/SceneObject.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/BoostersList.h"
#include "game/dialogs/OneButtonImagePopup.h"
#include "game/interfaces/Ads.h"
#include "game/interfaces/SeasonPass.h"
#include "game/interfaces/WeeklyQuest.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/rewards/GrantReward.h"
#include "level_screens/LoadingScreen.h"
#include "level_screens/before_level/BoosterRow.h"
#include "level_screens/before_level/UIConfigData.h"

namespace brisklane {

namespace {

void Show(const WeakRef<SceneObject>& object, bool on) {
    if (object) object->SetActive(on);
}

void ShowBadge(const WeakRef<Image>& badge, const Sprite& picture) {
    if (!badge) return;
    badge->Object().SetActive(static_cast<bool>(picture));
    badge->sprite = picture;
}

void ClearSelectedBoosters() {
    MetaIngameDataBridge::Instance().ClearPregameBoosterList();
    MetaIngameDataBridge::Instance().ClearPregameInfiniteBoosterList();
}

}  // namespace

void LevelEntryPopup::ShowContents(std::span<const BoostType> boosters) {
    boostersPanel->Show(boosters);
    // Hides the row's parent, so whatever surrounds the row disappears with it when no booster is
    // shown.
    boostersPanel->Object().Parent()->SetActive(!boostersPanel->IsEmpty());
    ShowBadge(questItem, WeeklyQuest::Get().Progress() ? WeeklyQuest::Get().Icon() : Sprite());
    ShowBadge(battlePassItem, SeasonPass::Get().IsActive() ? SeasonPass::Get().TicketIcon() : Sprite());
    Show(XRewardPanel, false);
    // Starts without an offer and sets the body's height. OfferFreeBooster may return early, and
    // then this layout stays.
    ShowOffer(false);
}

void LevelEntryPopup::Update() {
    if (Input::PointerPressed()) Show(XRewardPanel, false);
}

void LevelEntryPopup::TooltipBannerDelegate() { Show(XRewardPanel, true); }

// --- the free booster

void LevelEntryPopup::OfferFreeBooster() {
    const BoosterRewardConfig draw = boostersPanel->PossibleAdRewards();
    // An empty table has nothing to draw from, so the player isn't asked to watch an ad for it.
    if (!boostersPanel->HasChoice() || draw.BoosterProbabilities.empty() || Player().IsFtueRunning()) return;
    // Holds the popup weakly and the table by value, so the reward can still be drawn and granted
    // if the popup is gone when the ad ends.
    const auto earned = [self = WeakRef(this), draw] {
        const BoostType won = draw.GenerateReward();
        const SaveTransaction watched;
        Player().UpdateFreeBoosterAdWatch();
        Player().WatchedAdBooster(Player().FreeAdRewards.Boosters.Today(), Clock::UtcNow());
        // The won booster is selected in the row if possible. Without the popup or a matching
        // cell, the player gets one piece of it instead.
        if (!self || !self->boostersPanel->SelectFree(won)) GrantReward({.Boosters = {{won, 1}}});
        if (self) self->freeBooster.End();
    };
    freeBooster.Make({.placement = AdPlacement::FreeBooster,
                      .screen = kind.screenName,
                      .reported = kind.reported,
                      .earned = earned,
                      .show = [this](bool isThere) { ShowOffer(isThere); },
                      .isAllowed = [] { return Player().CanGetFreeBoosterAd(); }});
}

void LevelEntryPopup::ShowOffer(bool shown) {
    const auto& popups = uiConfigDataConfig->PopupConfigDataList;
    const auto config = std::ranges::find(popups, kind.configured, &PopupConfigData::Popup);
    // A popup without an entry in the configuration gets the usual ad panel.
    const bool variant = shown && config != popups.end() && config->ABTest;
    const bool usual = shown && !variant;
    Show(abTestObj, variant);
    Show(adsPanel, usual);
    AnchoredRect body = baseRect->GetRect();
    // Computed from the fixed heights, not from the current one, so repeated calls don't add up.
    // The other layout keeps the minimum height. With a minimum of 800 and a boosters height of
    // 300, an empty row without an offer gives 500.
    body.size.y = usual ? rectMaxHeight : rectMinHeight;
    if (boostersPanel->IsEmpty()) body.size.y -= boostersHeight;
    baseRect->SetRect(body);
}

// --- leaving

void LevelEntryPopup::OnPopupOpenComplete() {
    // Keeps a scene that is already loading if this is called again.
    if (!level) level = LoadingScreen::LoadGameScene();
}

void LevelEntryPopup::EnterLevel() {
    if (LoadingScreen::Instance()) LoadingScreen::Instance()->LoadingAction(false, true, std::move(level));
}

void LevelEntryPopup::ClosePopup(bool /*playSound*/) {
    // The popup stays open here. The question's button calls ClosePopup again.
    if (MetaIngameDataBridge::Instance().FreeBooster != BoostType::None) return ConfirmLosingBooster();
    ClearSelectedBoosters();
    BasePopup::ClosePopup(true);
    OnLeft();
}

void LevelEntryPopup::ConfirmLosingBooster() {
    const BoosterData* booster =
        LoadedGameConfigurations::Instance().boosterConfig->Find(MetaIngameDataBridge::Instance().FreeBooster);
    OneButtonImagePopup::Open({.texts = {"strAreYouSure", "strBoosterLooseMsg", "strQuit"},
                               .image = booster ? Sprite(booster->SpritePathPreGame) : Sprite(),
                               .pressed =
                                   [self = WeakRef(this)] {
                                       // Must be reset before closing, or ClosePopup would ask the
                                       // same question again. It is reset even if this popup no
                                       // longer exists.
                                       MetaIngameDataBridge::Instance().FreeBooster = BoostType::None;
                                       if (self) self->ClosePopup(true);
                                   }},
                              {.forceOpen = true});
}

}  // namespace brisklane
