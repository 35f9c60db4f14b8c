#include <algorithm>
#include <boost/describe/enum_from_string.hpp>
#include <boost/describe/enum_to_string.hpp>
#include <boost/describe/enumerators.hpp>
#include <boost/mp11/algorithm.hpp>
#include <cstdio>

#include "app/App.h"
#include "app/RemoteHand.h"
#include "board/LevelManager.h"
#include "game/BoostType.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/AppNoticeData.h"
#include "game/dialogs/ConfirmationPopup.h"
#include "game/dialogs/OneActionButtonPopup.h"
#include "game/dialogs/OneButtonImagePopup.h"
#include "game/popups/BasePopup.h"
#include "game/popups/PopupManager.h"
#include "game/texts/InLanguage.h"
#include "game/texts/LanguageManager.h"
#include "level_screens/boosters/BuyBoosterPopup.h"
#include "level_screens/out_of_moves/MultipleAdViewPopup.h"
#include "meta_shell/dialogs/AppUpdatePopup.h"
#include "meta_shell/home/StarCollectionNew.h"
#include "meta_shell/news/AppAnnouncementPopup.h"
#include "meta_shell/rewards/DailyLoginPopup.h"
#include "meta_shell/rewards/GenericBoxRewardPopup.h"
#include "meta_shell/rewards/GenericPremiumRewardPopup.h"
#include "meta_shell/rewards/GenericRewardPopup.h"
#include "progression/areas/popups/AreaCompletedRewardPopup.h"
#include "progression/season_pass/BattlePassActivatePopup.h"
#include "progression/season_pass/BattlePassManager.h"
#include "progression/season_pass/BattlePassPopup.h"
#include "progression/season_pass/PassPopups.h"
#include "store/offers/OffersManager.h"

namespace brisklane {

namespace {

using enum eGamePopups;

// Opening and closing take less, also when others have to leave first.
constexpr double longestOpening = 10;

std::string Text(std::string_view id) { return LanguageManager::Instance().GetTextFromID(id); }

// One of everything that a reward can hold.
GenericRewardData FullReward() {
    return {.CoinReward = 1500,
            .Boosters = {{BoostType::Shovel, 2}, {BoostType::Hand, 1}},
            .InfiniteBoosters = {{BoostType::Rainbow, 1800}},
            .InfiniteLivesDuration = 3600};
}

void OpenOffer() {
    for (const eOfferType type : {eOfferType::PLAYER_SPECIFIC, eOfferType::UNIVERSAL, eOfferType::ONE_TIME_SURFACE})
        if (OffersManager::Instance().Current(type)) return OffersManager::Instance().OpenOffer(type);
    throw Exception("this player has no offer now");
}

void OpenRewardOfPass(eGamePopups popup) {
    const PopupOptions fromBundle{.bundle = BattlePassManager::Instance().Bundle()};
    if (popup == BATTLE_PASS_PIGGY_REWARD_POPUP)
        GenericBoxRewardPopup::Open(popup, {{.CoinReward = 1500}}, fromBundle);
    else
        GenericRewardPopup::Open({.reward = FullReward(), .title = Text("strSeasonPass"), .popup = popup}, fromBundle);
}

bool BelongsIntoLevel(eGamePopups popup) {
    static constexpr eGamePopups ofLevels[] = {
        LEVEL_RETRY,      LEVEL_RETRY_HARD,           LEVEL_RETRY_VERYHARD,   LEVEL_RETRY_LEAGUE, MULTIPLE_AD_VIEW,
        PREFAILED_INGAME, PREFAILED_INGAME_POWERRUSH, PREFAILED_INGAME_QUEST, POWERRUSH_WARNING,  SHOP_INGAME};
    return std::ranges::find(ofLevels, popup) != std::end(ofLevels);
}

std::string ReleaseNotes() {
    const auto& notes = LoadedGameConfigurations::Instance().appUpdateData->AndroidConfig.ReleaseNotes;
    const LangStringList* text = InLanguage(notes, &LangStringList::Language);
    return text ? text->Text : "";
}

// Opens a popup with what a caller in the game could give it. What needs nothing stands under default.
void OpenWithSample(eGamePopups popup) {
    switch (popup) {
        case APP_ANNOUNCEMENT_POPUP:
            return AppAnnouncementPopup::Open(*LoadedGameConfigurations::Instance().appAnnouncementData);
        case APP_UPDATE:
            return AppUpdatePopup::Open(ReleaseNotes(), false);
        case AREA_COMPLETED_REWARD_POPUP:
            return AreaCompletedRewardPopup::Open(FullReward());
        case BATTLE_PASS_ACTIVATE_POPUP:
            return BattlePassActivatePopup::Open();
        case BATTLE_PASS_ACTIVATED_POPUP:
            return BattlePassActivatedPopup::Open();
        case BATTLE_PASS_POPUP:
            return BattlePassPopup::Open();
        case BATTLE_PASS_CORE_LOOP_POPUP:
        case BATTLE_PASS_FINISH_POPUP:
        case BATTLE_PASS_START_POPUP:
        case BATTLE_PASS_BONUS_PIGGY_INFO_POPUP:
            return OpenPassPopup(popup);
        case BATTLE_PASS_REWARD_POPUP:
        case BATTLE_PASS_PIGGY_REWARD_POPUP:
            return OpenRewardOfPass(popup);
        case BOOST_BUY_POPUP:
            return BuyBoosterPopup::Open(BoostType::Shovel);
        case BRONZE_CHEST_BOX_REWARD:
        case SILVER_CHEST_BOX_REWARD:
        case GOLD_CHEST_BOX_REWARD:
            return GenericBoxRewardPopup::Open(popup, {FullReward()});
        case CONFIRMATION_POPUP:
            return ConfirmationPopup::Open({Text("strOfferCloseConfirmTitle"), Text("strOfferCloseConfirmMsg"),
                                            Text("strWantIt"), Text("strMissOut")},
                                           {});
        case DAILY_BONUS:
            return DailyLoginPopup::Open();
        case GENERIC_PREMIUM_REWARD:
            return GenericPremiumRewardPopup::Open(1500, Text("strDailyGift"));
        case GENERIC_REWARD_POPUP:
        case QUEST_REWARD_POPUP:
            return GenericRewardPopup::Open({.reward = FullReward(), .title = Text("strDailyGift"), .popup = popup});
        case MULTIPLE_AD_VIEW:
            return MultipleAdViewPopup::Open(1, {});
        case OFFER_SINGLE_POPUP:
            return OpenOffer();
        case ONE_ACTION_POPUP:
            return OneActionButtonPopup::Open({"strFailed", "strIapFailed", "strOkay"});
        case ONE_ACTION_IMAGE_POPUP:
            return OneButtonImagePopup::Open({.texts = {"strFailed", "strIapFailed", "strOkay"}, .image = "ui/heart"});
        case STARS_COLLECTION:
            return StarCollectionNew::Open({});
        default:
            PopupManager::Open(popup);
    }
}

void ListPopups() {
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<eGamePopups>>([](auto popup) {
        if (popup.value != NONE) std::printf("%s\n", popup.name);
    });
}

eGamePopups ReadPopup(const std::string& name) {
    eGamePopups popup = NONE;
    if (!name.empty() && !boost::describe::enum_from_string(name.c_str(), popup))
        throw FormatException("there is no such popup; \"popups\" lists them");
    return popup;
}

}  // namespace

void RemoteHand::AddPopups() {
    commands["popups"] = {"", [](const std::string&) { ListPopups(); }};
    commands["popup"] = {"[NAME]", [this](const std::string& name) {
                             const eGamePopups popup = ReadPopup(name);
                             const Ref<PopupManager> manager = PopupManager::Instance().Get();
                             if (!manager) throw Exception("this scene has no popups");
                             const auto isEmpty = [&manager] {
                                 manager->PopAllFromStack();
                                 return manager->CountAll() == 0;
                             };
                             StepUntil(isEmpty, longestOpening, "a screen without popups");
                             if (popup == NONE) return;
                             if (BelongsIntoLevel(popup) && !LevelManager::Instance())
                                 throw Exception(name + " belongs into a level");
                             OpenWithSample(popup);
                             const auto isDecided = [&manager, popup] {
                                 const BasePopup* top = manager->TopPopup();
                                 return manager->CountAll() == 0 || (top && top->popup == popup);
                             };
                             StepUntil(isDecided, longestOpening, name);
                             if (manager->CountAll() == 0) throw Exception(name + " can't be opened here");
                         }};
}

}  // namespace brisklane
