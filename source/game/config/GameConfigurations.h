#pragma once

#include <boost/describe/enum.hpp>

namespace brisklane {

// The configuration documents. These names are also used in content/configs, in downloaded game data and in bundles.
BOOST_DEFINE_ENUM_CLASS(eGameConfigurations, LANGUAGES_CONFIG, ITEMS_CONFIG, MISCELLANEOUS_CONFIG, REWARDS_BOX_CONFIG,
                        BOOSTERS_CONFIG, STORE_IAP_CONFIG, EVENT_SUBSCRIPTION_CONFIG, FTUE_SCRIPT_CONFIG, ASSET_VERSION,
                        DOWNLOADABLE_ASSETS_CONFIG, APFTUE_SCRIPT_CONFIG, QUEST_CONFIG, HELP_CONFIG, TASK_CONFIG,
                        GAME_EVENTS_CONFIG, APP_UPDATE_DATA, LEVEL_ASSET_BUNDLE_INFO_CONFIG, LEVEL_MOVES_CONFIG,
                        APP_ANNOUNCEMENT_DATA, OFFERS_CONFIG, LEAGUE_CONFIG, STAGE_ASSET_BUNDLE_INFO_CONFIG,
                        STREET_SALE_CONFIG, UI_CONFIG_DATA, STAR_TOURNAMENT_CONFIG, CORVANE_PASS_CONFIG)

}  // namespace brisklane
