/*
 * Holds mixed game settings as a tree of plain records with MiscellaneousData at its root. The
 * nested structs group the settings of one feature, and each struct is followed by a
 * Boost.Describe list of its fields, so that generic code can walk them by name. Game code reads
 * the tree through Miscellaneous(), or through TeamRules() for the clan part, and gets references
 * into the loaded document instead of copies. Numbers start at 0 and switches at false until a
 * document fills them.
 */
#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <string>
#include <vector>

#include "game/config/records/AdsConfigs.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

struct FeatureSwitchConfigs {
    bool FriendsLBEnabled = false;
    bool DeleteProfile = false;
    bool ClanEnabled = false;
    bool LeaderboardEnabled = false;
};
// This list is kept by hand. A field that is added to the struct but not here still compiles, but
// code that works through the description does not see it.
BOOST_DESCRIBE_STRUCT(FeatureSwitchConfigs, (), (FriendsLBEnabled, DeleteProfile, ClanEnabled, LeaderboardEnabled))

struct RateAppConfig {
    int StartLevel = 0;
    int LevelInterval = 0;  // 0: ask only at StartLevel
    int MaxCap = 0;
};
BOOST_DESCRIBE_STRUCT(RateAppConfig, (), (StartLevel, LevelInterval, MaxCap))

BOOST_DEFINE_ENUM_CLASS(ePlacementForOffer, HOME_GAME_LAUNCH, HOME_LEVEL_SKIP, HOME_LEVEL_WON, INGAME_LEVEL_LOSS)

struct OfferPlacementCooldown {
    ePlacementForOffer Placement = ePlacementForOffer::HOME_GAME_LAUNCH;
    int CoolDownSecs = 0;
    // With 500 at INGAME_LEVEL_LOSS, a player with 499 coins can get an offer, but one with 500
    // cannot.
    int ConditionalValue = 0;  // INGAME_LEVEL_LOSS: only offer something to players with fewer coins
};
BOOST_DESCRIBE_STRUCT(OfferPlacementCooldown, (), (Placement, CoolDownSecs, ConditionalValue))

struct InfiniteLivesLevelConfig {
    int LevelNumber = 0;
    int Duration = 0;  // seconds
    GenericRewardData LockedRewardData;
};
BOOST_DESCRIBE_STRUCT(InfiniteLivesLevelConfig, (), (LevelNumber, Duration, LockedRewardData))

struct ReturningPlayerRewardConfig {
    // The description below takes over this spelling as the name of the field, so a rename also
    // changes the name that reflection reports.
    int DeactiveDuartion = 0;  // seconds away from the game
    GenericRewardData RewardData;
    GenericRewardData LockedRewardData;
};
BOOST_DESCRIBE_STRUCT(ReturningPlayerRewardConfig, (), (DeactiveDuartion, RewardData, LockedRewardData))

struct InfiniteLivesConfig {
    std::vector<InfiniteLivesLevelConfig> InfiniteLivesLevelList;
    std::vector<ReturningPlayerRewardConfig> ReturningPlayerRewardList;
    int BoosterCountToActivateWeeklyInfiniteLives = 0;  // 0 or less: never
    int BoosterCountInfiniteLivesDuration = 0;          // seconds
};
BOOST_DESCRIBE_STRUCT(InfiniteLivesConfig, (),
                      (InfiniteLivesLevelList, ReturningPlayerRewardList, BoosterCountToActivateWeeklyInfiniteLives,
                       BoosterCountInfiniteLivesDuration))

struct ClanConfigs {
    int UnlockLevel = 0;
    int CreateCost = 0;
    int JoinBonus = 0;
    int AskLivesLimit = 0;
    int AskLivesWaitTime = 0;  // seconds
    int MaxHelpPerHr = 0;
    int LivesHelpReward = 0;
    int ClanChestUnlockLevel = 0;
};
BOOST_DESCRIBE_STRUCT(ClanConfigs, (),
                      (UnlockLevel, CreateCost, JoinBonus, AskLivesLimit, AskLivesWaitTime, MaxHelpPerHr,
                       LivesHelpReward, ClanChestUnlockLevel))

struct PlayerSkillLevelConfig {
    int InitSkillPoints = 0;
    // Nothing in this struct sorts or checks the list, so the data itself must have the right
    // order.
    std::vector<int> SkillPointBands;  // upper limits in ascending order
};
BOOST_DESCRIBE_STRUCT(PlayerSkillLevelConfig, (), (InitSkillPoints, SkillPointBands))

struct MiscellaneousData {
    // APFTUEScriptData has a MaxLevels of its own. The two are separate fields, and the records do
    // not keep them equal.
    int MaxLevels = 0;
    int MaxLives = 0;
    int MaxLivesCost = 0;
    int LiveGenerationTime = 0;  // seconds per life
    AdsConfigs AdsConfig;
    FeatureSwitchConfigs FeatureSwitchConfig;
    RateAppConfig RateAppConfigData;
    bool OffersFeatureEnabled = false;
    int OffersFeatureMinLevel = 0;
    std::vector<OfferPlacementCooldown> OffersPlacementCooldown;
    int FreeCoinsHomeIconUnlockLevel = 0;
    // The type needs its namespace here because the member has the same name. Without it, the name
    // would change its meaning inside the struct, which compilers may reject.
    brisklane::InfiniteLivesConfig InfiniteLivesConfig;
    bool ConsiderLowMemoryForVideoAd = false;
    bool ConsiderLowMemoryForInterstitialAd = false;
    bool InAppRatingEnabled = false;
    ClanConfigs ClanConfigsData;
    PlayerSkillLevelConfig PlayerSkillLevelConfigData;
    int CrossPromoUnlockLevel = 0;
    std::string InviteFriendsUrl;

    // A function and not a setting, so the description below leaves it out.
    bool IsTopTierCountry(std::string_view country) const;
};
BOOST_DESCRIBE_STRUCT(MiscellaneousData, (),
                      (MaxLevels, MaxLives, MaxLivesCost, LiveGenerationTime, AdsConfig, FeatureSwitchConfig,
                       RateAppConfigData, OffersFeatureEnabled, OffersFeatureMinLevel, OffersPlacementCooldown,
                       FreeCoinsHomeIconUnlockLevel, InfiniteLivesConfig, ConsiderLowMemoryForVideoAd,
                       ConsiderLowMemoryForInterstitialAd, InAppRatingEnabled, ClanConfigsData,
                       PlayerSkillLevelConfigData, CrossPromoUnlockLevel, InviteFriendsUrl))

// Returns the loaded document. The reference is only valid until the documents are loaded again. Throws
// MissingReference if they were never loaded.
const MiscellaneousData& Miscellaneous();
// Returns a reference into the document of Miscellaneous(), so it has the same limited lifetime
// and throws in the same case.
inline const ClanConfigs& TeamRules() { return Miscellaneous().ClanConfigsData; }

}  // namespace brisklane
