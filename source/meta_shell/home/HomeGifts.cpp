#include "meta_shell/home/HomeGifts.h"

#include <algorithm>

#include "analytics/CustomAnalyticsEvent.h"
#include "board/level_flow/SaveWonLevel.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/interfaces/Ads.h"
#include "game/interfaces/HomeTutorial.h"
#include "game/lives/LivesManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/sessions/Absence.h"
#include "game/texts/LanguageManager.h"
#include "game/utilities/Utility.h"
#include "meta_shell/rewards/GenericRewardPopup.h"

namespace brisklane {
namespace {

const InfiniteLivesConfig& Config() { return Miscellaneous().InfiniteLivesConfig; }
std::string Text(std::string_view id) { return LanguageManager::Instance().GetTextFromID(id); }

// Returns the reward for the longest absence in the list that isn't longer than `away`.
const ReturningPlayerRewardConfig* RewardFor(Ticks away) {
    const ReturningPlayerRewardConfig* best = nullptr;
    for (const ReturningPlayerRewardConfig& reward : Config().ReturningPlayerRewardList)
        if (std::chrono::seconds(reward.DeactiveDuartion) <= away &&
            (!best || reward.DeactiveDuartion > best->DeactiveDuartion))
            best = &reward;
    return best;
}

// Gives infinite lives, once a week, to a player who has many boosters but no lives to use them.
void GiveWeeklyLives() {
    Saved<int> givenIn("BoosterBasedInfiniteLivesWeek");
    const int enough = Config().BoosterCountToActivateWeeklyInfiniteLives;
    const int week = Utility::GetCurrentWeekOfYear();
    const LivesManager* lives = LivesManager::Instance().Get();
    if (!lives || lives->LivesCount() > 0 || lives->IsInfiniteActive()) return;
    if (enough < 1 || Player().AllBoosterQuantity() < enough || givenIn == week) return;
    const SaveTransaction once;
    givenIn = week;
    GenericRewardPopup::Open(
        {.reward = GrantReward({.InfiniteLivesDuration = Config().BoosterCountInfiniteLivesDuration}),
         .title = Text("strGetFreeLives"),
         .mood = GenericRewardPopup::Mood::Greets});
}

// Gives the infinite lives for certain levels. Each win is saved in `LevelsToReward`, so that no gift is lost if the
// game is killed or a tutorial comes first.
bool GiveLivesForWonLevels() {
    const std::vector<std::string> won = LevelsToReward.Items();
    if (won.empty()) return false;
    const auto hasWon = [&won](int level) { return std::ranges::find(won, std::to_string(level)) != won.end(); };
    Saved<int> latest("LatestLevelGift");  // its `LevelNumber`
    const SaveTransaction once;
    LevelsToReward.Clear();
    bool given = false;
    for (const InfiniteLivesLevelConfig& gift : Config().InfiniteLivesLevelList) {
        // Older releases gave some gifts one level later. Players who have updated in between still get them.
        if (!hasWon(gift.LevelNumber) && !hasWon(gift.LevelNumber + 1)) continue;
        if (latest == gift.LevelNumber) continue;
        latest = gift.LevelNumber;
        GenericRewardPopup::Open(
            {.reward = GrantReward({.InfiniteLivesDuration = gift.Duration}),
             .title = LanguageManager::Instance().GetFormattedText("strLevelsWon", gift.LevelNumber),
             .bonus = {gift.LockedRewardData, AdPlacement::RewardDoubler2}});
        given = true;
    }
    return given;
}

bool GiveWelcomeBackReward() {
    const SaveTransaction once;
    const std::optional<Ticks> away = Absence::Take();
    const bool isTutorialRunning =
        Player().IsFtueRunning() || HomeTutorial::Get().CurrentTutorial() != eUnforcedFtueEvent::None;
    const ReturningPlayerRewardConfig* gift = away && !isTutorialRunning ? RewardFor(*away) : nullptr;
    if (!gift) return false;
    GenericRewardPopup::Open({.reward = GrantReward(gift->RewardData),
                              .title = Text("strWelcomeBack"),
                              .mood = GenericRewardPopup::Mood::Greets,
                              .bonus = {gift->LockedRewardData, AdPlacement::RewardDoubler3}});
    CustomAnalyticsEvent::LogFreeItemAnalytics(gift->RewardData, "returning_back_reward", 0);
    return true;
}

}  // namespace

void InfiniteLivesRewardOnReturning() {
    const bool isWelcomed = GiveWelcomeBackReward();
    const bool hasLives = GiveLivesForWonLevels();
    if (!isWelcomed && !hasLives) GiveWeeklyLives();
}

}  // namespace brisklane
