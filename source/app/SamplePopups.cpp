/*
 * Opens any popup on request, with made-up or current data in place of what the game would pass at
 * that moment. A single switch picks the contents: some popups get fixed samples, some read the
 * loaded configuration or the player's own team and offers, and some first put data into a manager
 * from which the popup can take it. Popups without a case are opened by their name alone. What is
 * missing for a sample is mostly reported by an exception, but a search for other teams that finds
 * none just opens nothing.
 */
#include "app/SamplePopups.h"

#include <algorithm>

#include "board/LevelManager.h"
#include "game/BoostType.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/AppNoticeData.h"
#include "game/dialogs/ConfirmationPopup.h"
#include "game/dialogs/OneActionButtonPopup.h"
#include "game/dialogs/OneButtonImagePopup.h"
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
#include "progression/areas/AreaManager.h"
#include "progression/areas/popups/AreaCompletedRewardPopup.h"
#include "progression/areas/popups/AreaUnlockPopup.h"
#include "progression/season_pass/BattlePassManager.h"
#include "progression/season_pass/BattlePassPopup.h"
#include "progression/season_pass/PassPopups.h"
#include "social/accounts/LogoutConfirmation.h"
#include "social/accounts/SocialAuthenticationPopup.h"
#include "social/feed/ClanChestEventManager.h"
#include "social/feed/JoinPopups.h"
#include "social/league/LeaguePopups.h"
#include "social/league/LeagueRewardPopup.h"
#include "social/teams/TeamManager.h"
#include "social/teams/popups/ClanInfoPopup.h"
#include "social/teams/popups/EditClanInfoPopup.h"
#include "social/teams/popups/MyClanInfoPopup.h"
#include "social/teams/popups/SelectClanBadgePopup.h"
#include "social/tournament/StarTournamentPopups.h"
#include "store/offers/OffersManager.h"

namespace brisklane {

namespace {

using enum eGamePopups;

std::string Text(std::string_view id) { return LanguageManager::Instance().GetTextFromID(id); }

// Overwrites the event that the manager holds, because this popup is opened by its name alone and
// gets no data as an argument.
void FillTeamChest() {
    ClanChestEventInfo& chest = ClanChestEventManager::Instance().EventInfo.emplace();
    chest.ClanName = "Alpha";
    // Counted from now, so that the sample event is still running whenever it is opened.
    chest.EventEndDateTime = Clock::UtcNow() + std::chrono::hours(30);
    chest.CurrentStars = 30;
    chest.TargetStars = 40;
    chest.RewardList = {{"Coin", 300}, {"Shovel", 1}};
    for (const char* name : {"Wren", "Otto", "Zora"}) {
        ClanMemberInfo& member = chest.Members.emplace_back(name, name);
        // The new member is already in the list, so ranks start at 1. The stars become 14 - 2 =
        // 12, then 10, then 8. Together these are 30, the same as CurrentStars above; keep both in
        // step when you change one.
        member.Rank = static_cast<int>(chest.Members.size());
        member.TotalStars = 14 - 2 * member.Rank;
    }
}

// One of everything that a reward can hold.
GenericRewardData FullReward() {
    return {.CoinReward = 1500,
            .Boosters = {{BoostType::Shovel, 2}, {BoostType::Hand, 1}},
            .InfiniteBoosters = {{BoostType::Rainbow, 1800}},
            .InfiniteLivesDuration = 3600};
}

// Opens the first offer that exists now, in the order of this list: if there is both a universal
// and a one-time offer, the universal one wins. Without an offer of these types, it throws.
void OpenOffer() {
    for (const eOfferType type : {eOfferType::PLAYER_SPECIFIC, eOfferType::UNIVERSAL, eOfferType::ONE_TIME_SURFACE})
        if (OffersManager::Instance().Current(type)) return OffersManager::Instance().OpenOffer(type);
    throw Exception("this player has no offer now");
}

// Expects one of the two reward popups of the pass. The piggy reward is a box with coins alone,
// the other one a general reward popup with a title and the full reward. Both take their options
// from the bundle of the pass.
void OpenRewardOfPass(eGamePopups popup) {
    const PopupOptions fromBundle{.bundle = BattlePassManager::Instance().Bundle()};
    if (popup == BATTLE_PASS_PIGGY_REWARD_POPUP)
        GenericBoxRewardPopup::Open(popup, {GrantReward({.CoinReward = 1500})}, fromBundle);
    else
        GenericRewardPopup::Open({.reward = GrantReward(FullReward()), .title = Text("strSeasonPass"), .popup = popup},
                                 fromBundle);
}

// A popup that is missing from this list passes the check in OpenSample outside levels too, so add
// new popups here if they rely on a running level.
bool BelongsIntoLevel(eGamePopups popup) {
    static constexpr eGamePopups ofLevels[] = {
        LEVEL_RETRY,      LEVEL_RETRY_HARD,           LEVEL_RETRY_VERYHARD,   LEVEL_RETRY_LEAGUE, MULTIPLE_AD_VIEW,
        PREFAILED_INGAME, PREFAILED_INGAME_POWERRUSH, PREFAILED_INGAME_QUEST, POWERRUSH_WARNING,  SHOP_INGAME};
    return std::ranges::find(ofLevels, popup) != std::end(ofLevels);
}

std::string ReleaseNotes() {
    const auto& notes = LoadedGameConfigurations::Instance().appUpdateData->AndroidConfig.ReleaseNotes;
    // Null if the notes have no entry for the language. The popup then opens with an empty text
    // instead of failing.
    const LangStringList* text = InLanguage(notes, &LangStringList::Language);
    return text ? text->Text : "";
}

// Throws instead of returning null, so callers can use the result at once. The reference points to
// the manager's own data; copy it if it must last longer, as the case SWITCH_CLAN_POPUP does.
const ClanInfo& OwnTeam() {
    const ClanInfo* team = TeamManager::Instance().MyClan();
    if (!team) throw Exception("this player has no team");
    return *team;
}

// With one of the teams that the player could join.
void WithOtherTeam(std::function<void(const ClanInfo&)> open) {
    // The callback holds its own copy of "open", so it doesn't depend on this function still
    // running when the teams arrive. If the search fails or finds no team, "open" is never called
    // and nobody is told.
    TeamManager::Instance().SearchTeam("", [open](std::optional<std::vector<ClanInfo>> teams) {
        if (teams && !teams->empty()) open(teams->front());
    });
}

}  // namespace

// Returns as soon as the popup has been requested. For the cases that search for a team, the popup
// opens in the callback of the search, so don't expect it to be there right after the call.
void OpenSample(eGamePopups popup) {
    // Checked before the switch, so that no case has to ask for a level itself, not even the
    // default.
    if (BelongsIntoLevel(popup) && !LevelManager::Instance()) throw Exception("it belongs into a level");
    switch (popup) {
        case APP_ANNOUNCEMENT_POPUP:
            return AppAnnouncementPopup::Open(*LoadedGameConfigurations::Instance().appAnnouncementData);
        case APP_UPDATE:
            return AppUpdatePopup::Open(ReleaseNotes(), false);
        case AREA_COMPLETED_REWARD_POPUP:
            // Takes the first area here and the last one for the unlock popup below. Both need a
            // list with at least one area.
            return AreaCompletedRewardPopup::Open(AreaManager::Instance().AreaList().front());
        case AREA_UNLOCK_POPUP:
            return AreaUnlockPopup::Open(AreaManager::Instance().AreaList().back().AreaName());
        case BATTLE_PASS_POPUP:
            return BattlePassPopup::Open();
        case BATTLE_PASS_ACTIVATE_POPUP:
        case BATTLE_PASS_ACTIVATED_POPUP:
        case BATTLE_PASS_CORE_LOOP_POPUP:
        case BATTLE_PASS_FINISH_POPUP:
        case BATTLE_PASS_START_POPUP:
        case BATTLE_PASS_BONUS_PIGGY_INFO_POPUP:
            // These six differ by nothing but the popup, so one function opens them.
            return OpenPassPopup(popup);
        case BATTLE_PASS_REWARD_POPUP:
        case BATTLE_PASS_PIGGY_REWARD_POPUP:
            return OpenRewardOfPass(popup);
        case BOOST_BUY_POPUP:
            return BuyBoosterPopup::Open(BoostType::Shovel);
        case BRONZE_CHEST_BOX_REWARD:
        case SILVER_CHEST_BOX_REWARD:
        case GOLD_CHEST_BOX_REWARD:
            // The three chests share a popup class and the same reward; the first argument tells
            // them apart.
            return GenericBoxRewardPopup::Open(popup, {GrantReward(FullReward())});
        case CLAN_CHEST_EVENT_POPUP:
            // Must come before the popup is opened, because the call after it passes no chest.
            FillTeamChest();
            return PopupManager::Open(popup);
        case CLAN_INFO_POPUP:
            return WithOtherTeam([](const ClanInfo& team) { ClanInfoPopup::Open(team); });
        case CONFIRMATION_POPUP:
            return ConfirmationPopup::OpenLocked({Text("strOfferCloseConfirmTitle"), Text("strOfferCloseConfirmMsg"),
                                                  Text("strWantIt"), Text("strMissOut")},
                                                 {});
        case DAILY_BONUS:
            return DailyLoginPopup::Open();
        case EDIT_CLAN_INFO_POPUP:
            return EditClanInfoPopup::Open(OwnTeam());
        case GENERIC_PREMIUM_REWARD:
            return GenericPremiumRewardPopup::Open(GrantReward({.CoinReward = 1500}), Text("strDailyGift"));
        case GENERIC_REWARD_POPUP:
        case QUEST_REWARD_POPUP:
            // The popup is passed on, so that a quest reward opens as QUEST_REWARD_POPUP and not
            // as the general one.
            return GenericRewardPopup::Open(
                {.reward = GrantReward(FullReward()), .title = Text("strDailyGift"), .popup = popup});
        case LEAGUE_INTRO_POPUP:
            return LeagueIntroPopup::Open({});
        case LEAGUE_REWARD_POPUP:
            return LeagueRewardPopup::Open(GrantReward(FullReward()), 1);
        case LOGOUT_CONFIRMATION:
            return LogoutConfirmation::Open({});
        case MULTIPLE_AD_VIEW:
            return MultipleAdViewPopup::Open(1, {});
        case MY_CLAN_INFO_POPUP:
            return MyClanInfoPopup::Open(OwnTeam());
        case OFFER_SINGLE_POPUP:
            return OpenOffer();
        case ONE_ACTION_POPUP:
            return OneActionButtonPopup::Open({"strFailed", "strIapFailed", "strOkay"});
        case ONE_ACTION_IMAGE_POPUP:
            return OneButtonImagePopup::Open({.texts = {"strFailed", "strIapFailed", "strOkay"}, .image = "ui/heart"});
        case SELECT_CLAN_BADGE_POPUP:
            return SelectClanBadgePopup::Open({});
        case SOCIAL_AUTHENTICATION_POPUP:
            return SocialAuthenticationPopup::Open({});
        case STARS_COLLECTION:
            return StarCollectionNew::Open({});
        case SWITCH_CLAN_POPUP:
            // The own team is copied while the callback is created, before the search begins. So a
            // player without a team gets the exception here, in the caller, and the copy stays
            // valid until the callback runs.
            return WithOtherTeam(
                [own = OwnTeam()](const ClanInfo& other) { SwitchClanPopup::Open([] {}, own, other); });
        // A popup that needs data must get its own case above, because from here it opens without
        // any.
        default:  // needs nothing
            PopupManager::Open(popup);
    }
}

}  // namespace brisklane
