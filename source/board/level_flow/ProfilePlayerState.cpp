/*
 * Answers a level's questions about the player from the profile, the lives, the loaded
 * configuration and the bridge between the hub and the level. It registers itself when the scene
 * wakes, but only if there is a profile. Some answers depend on the mode: outside the main
 * progression, the current level comes from the league stage and packaged texts come from another
 * folder. Where configuration is missing, the methods return a null pointer, 0, false or the
 * default of the base class, and the caller has to cope with that.
 */
#include "board/level_flow/ProfilePlayerState.h"

#include <algorithm>

#include "board/level_flow/LevelMovesConfig.h"
#include "board/level_flow/SaveWonLevel.h"
#include "engine/core/Content.h"
#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/config/records/RewardsData.h"
#include "game/interfaces/LiveEvents.h"
#include "game/lives/LivesManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/utilities/Utility.h"

namespace brisklane {

DESCRIBE_COMPONENT(ProfilePlayerState);

namespace {

// Modes other than the main progression are treated as the league by the callers below.
bool IsMainProgression() { return MetaIngameDataBridge::Instance().CurrentModeType == eGameMode::MAIN_PROGRESSION; }

}  // namespace

std::optional<std::string> PackagedLevelText(int level, bool mainProgression) {
    // Level 12 is read from "levels/12" in the main progression and from "stages/12" otherwise.
    return Content::Text((mainProgression ? "levels/" : "stages/") + std::to_string(level));
}

void ProfilePlayerState::Wake() {
    if (CustomDataManager::Instance()) Register();
}

int ProfilePlayerState::CurrentLevel() {
    // The profile stores a stage for the league, and the league knows which level that stage
    // plays.
    return IsMainProgression() ? Player().CurrentMatchThreeLevel
                               : League::Get().LevelOfStage(Player().CurrentLeagueStage);
}

std::optional<std::string> ProfilePlayerState::GetLevelText(int level) {
    return LocalDataManager::Instance().GetLevelTextAsset(level, IsMainProgression());
}
std::optional<std::string> ProfilePlayerState::GetPackagedLevelText(int level) {
    return PackagedLevelText(level, IsMainProgression());
}

// The progress in the main progression, even while a league stage is played.
int ProfilePlayerState::HighestLevel() { return Player().CurrentMatchThreeLevel; }

// Returns 0, which means that the limit in the level's text stays, if the configuration isn't
// loaded or doesn't list the level. If a level is listed twice, the first entry counts.
int ProfilePlayerState::LevelMoves(int level) {
    const auto& config = levelMovesConfig;
    if (!config) return 0;
    const auto found = std::ranges::find(config->LevelMoves, level, &LevelMoves::LevelId);
    return found == config->LevelMoves.end() ? 0 : found->Moves;
}

// Returns true only if the number of lives really went down. With infinite lives, with none left
// or without a manager, nothing is taken and the result is false, so false alone doesn't mean that
// the player may not play.
bool ProfilePlayerState::TakeLife() {
    LivesManager* lives = LivesManager::Instance().Get();
    if (!lives) return false;
    // Stored before the early return, so the cached value is refreshed even when no life is taken.
    lives->IsInfiniteActiveCached = lives->IsInfiniteActive();
    const int before = lives->LivesCount();
    if (lives->IsInfiniteActiveCached || before < 1) return false;
    lives->DeductLife();
    if (lives->LivesCount() == before) return false;
    // Save at once, so that the player doesn't get the life back by killing the game.
    CustomDataManager::Instance()->SyncPendingData();
    return true;
}

// Adds a life without checking that one was taken, so the caller has to remember what `TakeLife`
// returned.
void ProfilePlayerState::ReturnLife() {
    if (LivesManager::Instance()) Lives().AddSingleLife();
}

void ProfilePlayerState::OnLevelStarted(const std::string& difficulty) {
    Player().LastPlayedLevelDifficulty = difficulty;
    StarTournament::Get().LevelStarted();
}

void ProfilePlayerState::OnLevelWon(const WonLevel& won) { SaveWonLevel(won); }

const GenericRewardData* ProfilePlayerState::LevelEndReward(LevelDifficulty difficulty) {
    const auto& config = LoadedGameConfigurations::Instance().rewardConfig;
    if (!config) return nullptr;
    const auto found = std::ranges::find(config->LevelEndRewards, difficulty, &LevelRewardData::Difficulty);
    // The pointer leads into the loaded configuration, which keeps ownership. Callers must not
    // hold it beyond the life of that configuration.
    return found == config->LevelEndRewards.end() ? nullptr : &found->Reward;
}

const ExtraMovesConfig* ProfilePlayerState::ExtraMoves() {
    const auto& config = LoadedGameConfigurations::Instance().rewardConfig;
    return config ? &config->ExtraMovesConfig : nullptr;
}

bool ProfilePlayerState::RollForExtraMovesAds() {
    const ExtraMovesConfig* offers = ExtraMoves();
    if (!offers) return false;
    // Spenders and non-spenders have separate chances. Each bracket other than "non_spender"
    // counts as spending, and the chance depends on the level in the main progression, even in the
    // league.
    const bool spends = Player().GetSpenderBracket() != "non_spender";
    return (spends ? offers->ProbabilityConfigSpender : offers->ProbabilityConfig)
        .IsProbabiltyTrue(Player().CurrentMatchThreeLevel);
}

int ProfilePlayerState::SkillPoints() { return Utility::GetSkillPoints(); }
void ProfilePlayerState::SetSkillPoints(int points) { Utility::SetSkillPoints(points); }
PlayerSkillLevel ProfilePlayerState::SkillLevel() { return Utility::GetSkillLevel(); }

std::vector<int> ProfilePlayerState::SkillPointBands() {
    return Miscellaneous().PlayerSkillLevelConfigData.SkillPointBands;
}

// The last band is taken as the maximum, so the bands must be in ascending order: 10, 20, 30 gives
// 30. The qualified call in the empty case runs the base class's version. Without the qualifier,
// this method would call itself forever.
int ProfilePlayerState::MaxSkillPoints() {
    const std::vector<int> bands = SkillPointBands();
    return bands.empty() ? PlayerState::MaxSkillPoints() : bands.back();
}

int ProfilePlayerState::DifficultyMultiplier() {
    // A multiplier of 0 or less would wipe out whatever is multiplied by it, so 1 is the minimum.
    return std::max(1, MetaIngameDataBridge::Instance().DifficultyMultipler);
}
void ProfilePlayerState::UpdateLevelItemsDestroyed(int color, ItemsTypes type, int count) {
    MetaIngameDataBridge::Instance().UpdateLevelItemsDestroyed(color, type, count);
}
void ProfilePlayerState::UpdateOnPowerupGenerated(ItemsTypes type, int count) {
    MetaIngameDataBridge::Instance().UpdateOnPowerupGenerated(type, count);
}

// Reading the count can change the profile: a kind that isn't in the list of owned boosters is
// first added with `atFirst` pieces. The presence of an entry decides, not its quantity, so an
// entry with 0 pieces isn't filled up again.
int ProfilePlayerState::BoosterCount(BoostType kind, int atFirst) {
    const std::vector<BoostersCountData> owned = Player().BoostersOwned();
    if (std::ranges::find(owned, kind, &BoostersCountData::BoosterType) == owned.end())
        Player().AddBooster(kind, atFirst, true);
    return Player().BoosterQuantity(kind);
}
void ProfilePlayerState::SpendBooster(BoostType kind) { Player().RemoveBooster(kind, 1); }

}  // namespace brisklane
