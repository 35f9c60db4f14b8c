/*
 * Pays out a won level and shows the result. InitRewards credits the player, records the result in
 * the bridge, fills the labels and starts the animation for the number of stars. HideRelevantStars
 * and PlayStarSfx depend on the star count stored there, so they must run after it.
 */
#include "level_screens/LevelRewardPopup.h"

#include <algorithm>

#include "board/LevelManager.h"
#include "board/goals/BonusPhase.h"
#include "board/goals/Score.h"
#include "board/neighbours/PlayerState.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/records/RewardsData.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/SoundBase.h"
#include "game/texts/TextBrisklane.h"
#include "level_screens/NextLevel.h"

namespace brisklane {

DESCRIBE_COMPONENT(LevelRewardPopup);

void LevelRewardPopup::InitRewards() {
    LevelManager& level = *LevelManager::Instance();
    UserData& player = LocalDataManager::Instance().UserData;
    const bool league = MetaIngameDataBridge.CurrentModeType == eGameMode::LEAGUE_PROGRESSION;
    // The profile already points to the next level: after level 12 is won it says 13, and 13 - 1
    // gives the level to show and to score.
    const int played = (league ? player.CurrentLeagueStage : player.CurrentMatchThreeLevel) - 1;

    // A win is worth at least one star, even if the score reached none.
    starsCollected = std::max(1, level.score->stars);
    if (!league) {
        player.AddLevelScore(Score::points);
        player.AddToTotalStars(played, starsCollected);
    }
    player.AddStars(starsCollected);

    const int coins = level.bonus->bonusCount;
    const GenericRewardData* reward = league ? nullptr : PlayerState::Get().LevelEndReward(level.LC.levelDifficulty);
    const int supplies = reward ? reward->SuppliesReward : 0;
    MetaIngameDataBridge.LevelCompleted = true;
    MetaIngameDataBridge.StarsEarned = starsCollected;
    // The bridge only keeps a record of the reward; the calls below credit it.
    MetaIngameDataBridge.LevelReward = GenericRewardData{.CoinReward = coins, .SuppliesReward = supplies};
    player.AddCoins(coins);
    player.AddSupplies(supplies);

    coinReward->text = std::to_string(coins);
    if (league) levelText->SetStringId("strStageNumber");
    levelText->LoadFormattedString(played);
    if (player.IsFtueRunning()) player.UpdateFtueStageProgress(player.FtueStagesCompleted + 1);
    Object().Get<Animator>()->SetTrigger("Star" + std::to_string(starsCollected));
}

void LevelRewardPopup::HideRelevantStars() {
    // With two stars collected, the marks of children 0 and 1 are shown and that of child 2 is
    // hidden.
    for (int star = 0; star < 3; ++star)
        starsPanel->Child(static_cast<std::size_t>(star)).Find("Mark")->SetActive(star < starsCollected);
}

void LevelRewardPopup::PlayStarSfx(int starNum) {
    // `starNum` counts from 1 and the sound variants from 0, so star 3 plays variant 2. Stars that
    // weren't earned stay silent.
    if (starNum <= starsCollected) SoundBase::PlayOneShot(SoundBase::Variant(&SoundBase::star, starNum - 1));
}

void LevelRewardPopup::OnCollectButton() { GotoMetaMainScreen(); }

}  // namespace brisklane
