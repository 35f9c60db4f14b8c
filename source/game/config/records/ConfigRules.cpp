/*
 * Registers checks for the shared documents and implements a few decisions that depend on their
 * values. Each DocumentCheck is a global object whose constructor stores a function under the
 * document's key; nothing is inspected until that function is called, when all documents must be
 * loaded. The checks only log warnings and change no data. The methods at the end work on a
 * record's own values: they look up a country, draw a booster and decide by chance for a level.
 */
#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/scene/SceneFile.h"
#include "game/boosters/InfiniteBoosterManager.h"
#include "game/config/DocumentErrors.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/OwnDocument.h"
#include "game/config/records/AppNoticeData.h"
#include "game/config/records/BoostersList.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/config/records/RewardsData.h"
#include "game/config/records/TutorialScripts.h"
#include "game/rewards/GrantReward.h"
#include "game/utilities/Utility.h"

namespace brisklane {

using engine::Random;

namespace {

const auto& Documents() { return LoadedGameConfigurations::Instance(); }

const DocumentCheck general("MISCELLANEOUS_CONFIG", [] {
    const MiscellaneousData& document = *Documents().miscellaneousConfigs;
    // Two documents hold this number, and they must be changed together.
    if (document.MaxLevels != Documents().apFtueConfig->MaxLevels)
        engine::LogWarning("MaxLevels is {}, but {} in APFTUE_SCRIPT_CONFIG", document.MaxLevels,
                           Documents().apFtueConfig->MaxLevels);
    CheckLevels(1, document.MaxLevels, true);
    if (document.MaxLives < 1) engine::LogWarning("MaxLives is {}: players couldn't play any more", document.MaxLives);
    if (document.MaxLivesCost < 1)
        engine::LogWarning("MaxLivesCost is {}: players would get lives for nothing", document.MaxLivesCost);
    if (document.LiveGenerationTime < 60)
        engine::LogWarning("LiveGenerationTime is {}: a life takes at least 60 seconds", document.LiveGenerationTime);
    // The template is needed only if teams are switched on, so a document that disables them
    // passes without it.
    if (document.FeatureSwitchConfig.ClanEnabled && !engine::HasTemplate("home_screens/clan"))
        engine::LogWarning("FeatureSwitchConfig.ClanEnabled: teams need templates/home_screens/clan.xml");
    const std::vector<int>& bands = document.PlayerSkillLevelConfigData.SkillPointBands;
    // With less_equal, equal neighbours count as unsorted, so the bands must rise strictly: 10,
    // 20, 30 passes, but 10, 20, 20 gives a warning.
    if (!std::ranges::is_sorted(bands, std::less_equal()))
        engine::LogWarning("SkillPointBands must be in ascending order");
});

const DocumentCheck packs("BOOSTERS_CONFIG", [] {
    for (const BoosterData& pack : Documents().boosterConfig->BoosterList) {
        CheckImage(pack.SpritePathPreGame);
        CheckImage(pack.SpritePathInGame);
        if (pack.InstancesOnPurchase < 1)
            engine::LogWarning("players would pay for an empty pack: InstancesOnPurchase is {} for BoosterId {}",
                               pack.InstancesOnPurchase, pack.BoosterId);
        if (pack.Cost < 1)
            engine::LogWarning("players would get a pack for nothing: Cost is {} for BoosterId {}", pack.Cost,
                               pack.BoosterId);
    }
});

const DocumentCheck gifts("REWARDS_BOX_CONFIG", [] {
    const RewardsData& document = *Documents().rewardConfig;
    const auto inspect = [](const char* name, const std::vector<GenericRewardData>& rewards) {
        const auto isEmpty = [](const GenericRewardData& reward) { return RewardItems(reward).empty(); };
        // Warns once per list, whether the list itself is empty or some of its rewards contain no
        // items.
        if (rewards.empty() || std::ranges::any_of(rewards, isEmpty))
            engine::LogWarning("{}: there is no reward, or one of them is empty", name);
    };
    inspect("StarGiftBoxRewards.RewardSets", document.StarGiftBoxRewards.RewardSets);
    inspect("DailyLoginReward", document.DailyLoginReward);
    if (document.DailyLoginReward.size() != 7)
        engine::LogWarning("DailyLoginReward has {} rewards, but there are 7 days", document.DailyLoginReward.size());
    if (document.StarBoxStarCount < 1)
        engine::LogWarning("StarBoxStarCount is {}, but must be at least 1", document.StarBoxStarCount);
    if (document.LevelEndRewards.empty())
        engine::LogWarning("LevelEndRewards is empty: players would get no supplies for their levels");
    // `row` counts from 0, so the warnings name entries by their index in the JSON list.
    for (int row = 0; const ContinueConfigNew& offer : document.ExtraMovesConfig.ContinueConfigList) {
        const auto require = [row](const char* name, int value) {
            if (value < 1)
                engine::LogWarning("ExtraMovesConfig.ContinueConfigList[{}].{}: expected at least 1, not {}", row, name,
                                   value);
        };
        require("CoinsCost", offer.CoinsCost);
        require("ExtraMovesWithCoins", offer.ExtraMovesWithCoins);
        require("ExtraSecWithCoins", offer.ExtraSecWithCoins);
        // The values for ads matter only if the offer has ads. With an AdCount of 0 they may stay
        // 0.
        if (offer.AdCount > 0) require("ExtraMovesWithAds", offer.ExtraMovesWithAds);
        if (offer.AdCount > 0) require("ExtraSecWithAds", offer.ExtraSecWithAds);
        if (offer.AdCount > 2)
            engine::LogWarning(
                "ExtraMovesConfig.ContinueConfigList[{}].AdCount: expected at most 2, not {}, because the game doesn't "
                "load more ads in advance",
                row, offer.AdCount);
        ++row;
    }
});

// The language must be spelled exactly "English", and an entry with an empty text doesn't count.
bool HasEnglishText(const std::vector<LangStringList>& texts) {
    return std::ranges::any_of(texts, [](const auto& one) { return one.Language == "English" && !one.Text.empty(); });
}

const DocumentCheck announcement("APP_ANNOUNCEMENT_DATA", [] {
    const AppAnnouncementData& document = *Documents().appAnnouncementData;
    // An announcement that is switched off may be incomplete, so the rest isn't checked.
    if (!document.ShowPopup) return;
    if (document.Version.empty()) engine::LogWarning("no player would see the announcement: Version is empty");
    if (!HasEnglishText(document.Titles)) engine::LogWarning("Titles has no English text");
    if (!HasEnglishText(document.Messages)) engine::LogWarning("Messages has no English text");
});

const DocumentCheck updates("APP_UPDATE_DATA", [] {
    // Both platforms are checked separately. Equal codes are fine: they force everyone to the
    // build on offer. With 121 forced and 120 on offer, even an updated player would still be too
    // old.
    for (const UpdateData& build : {Documents().appUpdateData->AndroidConfig, Documents().appUpdateData->iOSConfig})
        if (build.ForceAppVersionCode > build.AppVersionCode)
            engine::LogWarning("all players would be locked out: ForceAppVersionCode {} is above AppVersionCode {}",
                               build.ForceAppVersionCode, build.AppVersionCode);
});

}  // namespace

// The comparison is exact, including case: "us" doesn't match an entry "US".
bool MiscellaneousData::IsTopTierCountry(std::string_view country) const {
    return std::ranges::find(AdsConfig.TopTierCountries, country) != AdsConfig.TopTierCountries.end();
}

// Draws one booster type, with Count as its weight. Types that are active in
// InfiniteBoosterManager are left out, and so are entries without a positive weight. If nothing is
// left to draw, the result is ExtraMoves.
BoostType BoosterRewardConfig::GenerateReward() const {
    std::vector<BoostersCountData> candidates;
    std::ranges::copy_if(BoosterProbabilities, std::back_inserter(candidates), [&](const BoostersCountData& entry) {
        return !InfiniteBoosterManager::IsActive(entry.BoosterType);
    });
    engine::LogInfo("{} {}", candidates.size(), BoosterProbabilities.size());

    // Must happen before the weights are collected, because the drawn index is used for both
    // lists. Counts of 3, 0 and 2 leave the weights 3 and 2, and index 1 then means the entry with
    // 2.
    std::erase_if(candidates, [](const BoostersCountData& entry) { return entry.Count <= 0; });
    std::vector<int> weights;
    for (const BoostersCountData& entry : candidates) weights.push_back(entry.Count);
    const std::vector<int> drawn = Util::SelectItemsFromProbabilitiesList(weights, 1);
    return drawn.empty() ? BoostType::ExtraMoves : candidates[drawn.front()].BoosterType;
}

// Chooses a percentage by the player's level and compares it with a random number. Without any
// percentages the answer is false.
bool ExtraMoveProbability::IsProbabiltyTrue(int currLevel) const {
    if (ProbabiltyPerRange.empty()) return false;
    const int last = static_cast<int>(ProbabiltyPerRange.size()) - 1;
    // Each percentage covers LevelRange levels, and the last one also covers everything above.
    // With a LevelRange of 20 and five percentages, level 45 gives index 2, and level 500 gives
    // 25, which is limited to 4. A LevelRange of 0 or less would break the division, so the first
    // percentage then applies to all levels.
    const int range = LevelRange > 0 ? std::clamp(currLevel / LevelRange, 0, last) : 0;
    const int percent = ProbabiltyPerRange[range];
    // With 0 percent or less, the first condition already decides, and no random number is drawn.
    return percent > 0 && percent >= Random::Rules().Range(1, 101);
}

}  // namespace brisklane
