#include "level_screens/before_level/LevelEntryPopup.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/device/Input.h"
#include "engine/draw/Image.h"
#include "engine/scene/SceneObject.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/BoostersList.h"
#include "game/config/records/UIConfigData.h"
#include "game/dialogs/OneButtonImagePopup.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/neighbours/Adverts.h"
#include "game/neighbours/SeasonPass.h"
#include "game/neighbours/WeeklyQuest.h"
#include "game/profile/LocalDataManager.h"
#include "level_screens/LoadingScreen.h"
#include "level_screens/before_level/BoosterRow.h"

namespace brisklane {

namespace {

UserData& User() { return LocalDataManager::Instance().UserData; }

void Show(const Ref<SceneObject>& object, bool on) {
    if (object) object->SetActive(on);
}

void ShowBadge(const Ref<Image>& badge, const Sprite& picture) {
    if (!badge) return;
    badge->Object().SetActive(static_cast<bool>(picture));
    badge->sprite = picture;
}

void DropBoosters() {
    MetaIngameDataBridge.ClearPregameBoosterList();
    MetaIngameDataBridge.ClearPregameInfiniteBoosterList();
}

}  // namespace

void LevelEntryPopup::ShowContents(std::span<const BoostType> boosters) {
    boostersPanel->Show(boosters);
    boostersPanel->Object().Parent()->SetActive(!boostersPanel->IsEmpty());
    ShowBadge(questItem, WeeklyQuest::Get().Progress() ? WeeklyQuest::Get().Icon() : Sprite());
    ShowBadge(battlePassItem, SeasonPass::Get().IsActive() ? SeasonPass::Get().TicketIcon() : Sprite());
    Show(XRewardPanel, false);
    ShowOffer(false);
}

void LevelEntryPopup::Update() {
    if (Input::PointerPressed()) Show(XRewardPanel, false);
}

void LevelEntryPopup::TooltipBannerDelegate() { Show(XRewardPanel, true); }

// --- the free booster

void LevelEntryPopup::OfferFreeBooster() {
    if (boostersPanel->HasChoice() && boostersPanel->CanWinFree() && !User().IsFtueRunning() &&
        User().CanGetFreeBoosterAd() && RewardedAdverts::Get().IsRewardedVideoAvailable(AdPlacement::FreeBooster))
        ShowOffer(true);
}

void LevelEntryPopup::ShowOffer(bool shown) {
    const auto& popups = LoadedGameConfigurations::Instance().uiConfigDataConfig->PopupConfigDataList;
    const auto config = std::ranges::find(popups, kind.configured, &PopupConfigData::Popup);
    const bool variant = shown && config != popups.end() && config->ABTest;
    const bool usual = shown && !variant;
    Show(abTestObj, variant);
    Show(adsPanel, usual);
    RectPlace body = baseRect->GetRect();
    body.size.y = usual ? rectMaxHeight : rectMinHeight;
    if (boostersPanel->IsEmpty()) body.size.y -= boostersHeight;
    baseRect->SetRect(body);
}

void LevelEntryPopup::OnBoosterAd() {
    CustomAnalyticsEvent::LogRewardedAdClicked(AdPlacement::FreeBooster, kind.reported);
    const auto answered = [self = Ref(this)](AdvertResult result) {
        if (self) self->AdCallback(result == AdvertResult::Watched);
    };
    RewardedAdverts::Get().ShowRewardedAd(answered, AdPlacement::FreeBooster, kind.screenName);
}

void LevelEntryPopup::AdCallback(bool watched) {
    if (!watched) {
        TextFeedbackManager::Tell("strAdsLoadFailed");
    } else if (boostersPanel->WinFree()) {
        User().UpdateFreeBoosterAdWatch();
        User().WatchedAdBooster(User().FreeAdRewards.Boosters.Today(), Clock::UtcNow());
    }
    ShowOffer(false);
}

// --- leaving

void LevelEntryPopup::OnPopupOpenComplete() {
    if (!level) level = LoadingScreen::LoadGameScene();
}

void LevelEntryPopup::EnterLevel() {
    if (LoadingScreen::Instance()) LoadingScreen::Instance()->LoadingAction(false, true, std::move(level));
}

void LevelEntryPopup::ClosePopup(bool /*playSound*/) {
    if (MetaIngameDataBridge.FreeBooster != BoostType::None) return AskBeforeLosingBooster();
    DropBoosters();
    BasePopup::ClosePopup(true);
    OnLeft();
}

void LevelEntryPopup::AskBeforeLosingBooster() {
    const BoosterData* booster =
        LoadedGameConfigurations::Instance().boosterConfig->Find(MetaIngameDataBridge.FreeBooster);
    OneButtonImagePopup::Open({.texts = {"strAreYouSure", "strBoosterLooseMsg", "strQuit"},
                               .image = booster ? Sprite(booster->SpritePathPreGame) : Sprite(),
                               .pressed =
                                   [self = Ref(this)] {
                                       MetaIngameDataBridge.FreeBooster = BoostType::None;
                                       if (self) self->ClosePopup(true);
                                   }},
                              {.forceOpen = true});
}

}  // namespace brisklane
