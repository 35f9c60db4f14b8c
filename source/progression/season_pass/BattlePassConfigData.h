/*
 * Describes the season pass document: sets of tiers chosen by the player's group of countries, and
 * the targets, product ids and durations that all sets share. Each describe macro lists fields by
 * name, so a field missing from its list stays invisible to code that walks the description.
 */
#pragma once

#include <boost/describe/class.hpp>
#include <string>
#include <vector>

#include "game/config/OwnDocument.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

struct BattlePassTierData {
    int Tier = 0;
    // The first tier is complete when a season begins, so only later tiers need a target of at
    // least 1.
    int Target = 0;  // tickets
    GenericRewardData FreeReward;
    GenericRewardData PremiumReward;
};
BOOST_DESCRIBE_STRUCT(BattlePassTierData, (), (Tier, Target, FreeReward, PremiumReward))

struct BattlePassData {
    std::string TargetType;
    std::vector<BattlePassTierData> Data;
};
BOOST_DESCRIBE_STRUCT(BattlePassData, (), (TargetType, Data))

struct BattlePassConfigData {
    int UnlockLevel = 0;
    int Duration = 0;  // 30 for a calendar month, 7 for a week, 1 for a day
    // Used if the current month has no entry in the list below, or an empty one.
    std::string DefaultAndroidAssetURL;
    std::string DefaultiOSAssetURL;
    // Tickets for one bar of the piggy bank, after the last tier.
    int BonusTierTarget = 0;
    int ConversionRate = 0;
    int BonusCoinsTarget = 0;
    std::string TopTierIAPAndroid;
    std::string TopTierIAPIos;
    std::string RestTierIAPAndroid;
    std::string RestTierIAPIos;
    int ExtraMoves = 0;
    int ExtraTime = 0;                // seconds
    int TicketDoublerAdDuration = 0;  // seconds
    GenericRewardData TeamMemberReward;
    // The type is qualified because the member has the same name.
    std::vector<brisklane::BattlePassData> BattlePassData;  // for top-tier countries, then for all others
    std::vector<std::string> AndroidAssetURLs;              // by month
    std::vector<std::string> iOSAssetURLs;
};
BOOST_DESCRIBE_STRUCT(BattlePassConfigData, (),
                      (UnlockLevel, Duration, DefaultAndroidAssetURL, DefaultiOSAssetURL, BonusTierTarget,
                       ConversionRate, BonusCoinsTarget, TopTierIAPAndroid, TopTierIAPIos, RestTierIAPAndroid,
                       RestTierIAPIos, ExtraMoves, ExtraTime, TicketDoublerAdDuration, TeamMemberReward, BattlePassData,
                       AndroidAssetURLs, iOSAssetURLs))

extern OwnDocument<BattlePassConfigData> corvanePassConfig;

}  // namespace brisklane
