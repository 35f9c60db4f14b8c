#pragma once

#include <boost/describe/enum.hpp>
#include <string>
#include <string_view>
#include <vector>

namespace brisklane {

// Popups with fixed numbers. Each name is also the name of the popup's template. Don't add new popups here: use
// PopupNamed instead. The list is split, because BOOST_DEFINE_ENUM_CLASS can't take this many names.
#define GAME_POPUPS_1                                                                                                 \
    NONE, AGE_GATE_POPUP, APP_ANNOUNCEMENT_POPUP, APP_UPDATE, AREA_COMPLETED_POPUP, AREA_COMPLETED_REWARD_POPUP,      \
        AREA_UNLOCK_POPUP, BATTLE_PASS_ACTIVATE_POPUP, BATTLE_PASS_ACTIVATED_POPUP, BATTLE_PASS_CORE_LOOP_POPUP,      \
        BATTLE_PASS_FINISH_POPUP, BATTLE_PASS_POPUP, BATTLE_PASS_START_POPUP, BATTLE_PASS_REWARD_POPUP,               \
        BATTLE_PASS_BONUS_PIGGY_INFO_POPUP, BATTLE_PASS_PIGGY_REWARD_POPUP, BOOST_BUY_POPUP, BRONZE_CHEST_BOX_REWARD, \
        CHEAT_POPUP, CONFIRMATION_POPUP, CLAN_CHEST_EVENT_POPUP, CLAN_INFO_POPUP, CONSENT_WITHDRAW_POPUP,             \
        CORE_LOOP_POPUP, DAILY_BONUS, EDIT_CLAN_INFO_POPUP, GDPR_CONSENT_POPUP, GENERIC_PREMIUM_REWARD,               \
        GENERIC_REWARD_POPUP, GOLD_CHEST_BOX_REWARD, HELP_POPUP, JOIN_CLAN_OPEN_CHEST_POPUP, JOIN_CLAN_POPUP,         \
        LANG_POPUP, LEAGUE_CORE_LOOP, LEAGUE_INTRO_POPUP, LEAGUE_POPUP, LEAGUE_REWARD_POPUP
#define GAME_POPUPS_2                                                                                                 \
    LEVEL_GOALS, LEVEL_GOALS_HARD, LEVEL_GOALS_VERYHARD, LEVEL_GOALS_LEAGUE, LEVEL_RETRY, LEVEL_RETRY_HARD,           \
        LEVEL_RETRY_VERYHARD, LEVEL_RETRY_LEAGUE, LIVES_REFILL, LOGOUT_CONFIRMATION, MAIN_SETTINGS, MULTIPLE_AD_VIEW, \
        MY_CLAN_INFO_POPUP, NO_INTERNET_POPUP, OFFER_SINGLE_POPUP, ONE_ACTION_POPUP, ONE_ACTION_IMAGE_POPUP,          \
        POWER_RUSH_EVENT, POWERRUSH_WARNING, PREFAILED_INGAME, PREFAILED_INGAME_POWERRUSH, PREFAILED_INGAME_QUEST,    \
        QUEST_INTRO_POPUP, QUEST_MILESTONES_POPUP, QUEST_REWARD_POPUP, QUIT_CONFIRMATION, RATE_APP,                   \
        SELECT_CLAN_BADGE_POPUP, SHOP_INGAME, SILVER_CHEST_BOX_REWARD, SOCIAL_AUTHENTICATION_POPUP,                   \
        STAR_TOURNAMENT_POPUP, STAR_TOURNAMENT_INTRO_POPUP, STARS_COLLECTION, STREET_SALE_POPUP, SUPPLIES_REQ_POPUP,  \
        SWITCH_CLAN_POPUP, TERMS_CONDITIONS_POPUP
enum class eGamePopups { GAME_POPUPS_1, GAME_POPUPS_2 };
BOOST_DESCRIBE_ENUM_BEGIN(eGamePopups)
BOOST_DESCRIBE_PP_FOR_EACH(BOOST_DESCRIBE_ENUM_ENTRY, eGamePopups, GAME_POPUPS_1)
BOOST_DESCRIBE_PP_FOR_EACH(BOOST_DESCRIBE_ENUM_ENTRY, eGamePopups, GAME_POPUPS_2)
BOOST_DESCRIBE_ENUM_END(eGamePopups)
#undef GAME_POPUPS_1
#undef GAME_POPUPS_2

// Returns the popup whose template has this name. The template doesn't need to exist.
eGamePopups PopupNamed(std::string_view name);
std::string NameOf(eGamePopups popup);
// Returns the names of all popups with a fixed number, and of all others that have a template.
std::vector<std::string> PopupNames();
// Like `PopupNamed`, but for user input: throws FormatException with a suggestion if the popup doesn't exist.
eGamePopups ReadPopupName(std::string_view name);

}  // namespace brisklane
