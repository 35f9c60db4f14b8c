#include "level_screens/LevelGoalsPopup.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/draw/Image.h"
#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"
#include "game/interfaces/HomeScreens.h"
#include "game/interfaces/HomeTutorial.h"
#include "game/interfaces/LiveEvents.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/texts/TextBrisklane.h"
#include "level_screens/GoalList.h"
#include "level_screens/LivesRefillPopup.h"
#include "level_screens/NextLevel.h"
#include "level_screens/before_level/BoosterRow.h"

namespace brisklane {

DESCRIBE_COMPONENT(LevelGoalsPopup);

namespace {

constexpr double tutorialDelay = 0.5;
// The last level whose start is reported as a separate event.
constexpr int lastFunnelLevel = 5;

int RewardFactor(LevelDifficulty difficulty) {
    return difficulty == LevelDifficulty::HARD ? 2 : difficulty == LevelDifficulty::VERYHARD ? 3 : 1;
}

}  // namespace

LevelGoalsPopup::LevelGoalsPopup()
    : LevelEntryPopup({eGamePopups::LEVEL_GOALS, "levelgoalspopup", "LevelGoalsPopup"}) {}

void LevelGoalsPopup::Open(LevelDifficulty difficulty) {
    PopupManager::Open(difficulty == LevelDifficulty::HARD       ? eGamePopups::LEVEL_GOALS_HARD
                       : difficulty == LevelDifficulty::VERYHARD ? eGamePopups::LEVEL_GOALS_VERYHARD
                                                                 : eGamePopups::LEVEL_GOALS);
}
void LevelGoalsPopup::OpenLeague() { PopupManager::Open(eGamePopups::LEVEL_GOALS_LEAGUE); }

void LevelGoalsPopup::Start() {
    const bool league = popup == eGamePopups::LEVEL_GOALS_LEAGUE && LeagueSeasons::Get().Current();
    const eGameMode mode = league ? eGameMode::LEAGUE_PROGRESSION : eGameMode::MAIN_PROGRESSION;
    const LevelConfig level = ReadNextLevel(mode).value_or(LevelConfig());
    MetaIngameDataBridge::Instance().BeginLevel(mode, league ? 1 : RewardFactor(level.levelDifficulty));
    CustomAnalyticsEvent::SetUserProperty("game_mode", league ? "league_progression" : "main_progression",
                                          eAnalyticsEventReportingType::Both);
    if (league) LevelId->SetStringId("strStageNumber");
    LevelId->LoadFormattedString(NextLevelNumber(mode));
    goals->Show(level, GoalList::Numbers::Count);
    UpdatePowerRushTier();
    ShowContents(level.boostsAvailable);
    const auto tutorial = eUnforcedFtueEvent::OnPreBoosterIntro;
    if (!boostersPanel->HasChoice() || !HomeTutorial::Get().CanStartTutorial(tutorial)) return OfferFreeBooster();
    CallLater(tutorialDelay, [this] {
        // The player may have left or picked a booster in the meantime.
        if (PopupManager::Instance()->TopPopup() == this && !started &&
            MetaIngameDataBridge::Instance().PreGameBoosterList.empty())
            HomeTutorial::Get().StartTutorial(tutorial, 0);
    });
}

void LevelGoalsPopup::UpdatePowerRushTier() {
    const int tier = PowerRush::Get().CurrentTier();
    powerRushIcon->SetActive(tier > 0);
    for (std::size_t child = 0; child < powerRushIcon->ChildCount(); ++child)
        powerRushIcon->Child(child).SetActive(static_cast<int>(child) + 1 == tier);
}

void LevelGoalsPopup::OnPlay() {
    // Check again, because infinite lives may have ended since the popup was opened.
    if (!started && !CanPlayLevel()) return LivesRefillPopup::Open({.forceOpen = true});
    if (std::exchange(started, true)) return;
    // Take the Power Rush tier away now, so that killing the game doesn't save it. Only a win gives it back, or a level
    // that can't be loaded.
    MetaIngameDataBridge::Instance().PowerRushTierBeforeLevel = PowerRush::Get().CurrentTier();
    {
        const SaveTransaction stake;
        PowerRush::Get().DecreaseTier();
    }
    // Do this first: popups that wait for the hub must not open when this one closes.
    EnterLevel();
    BasePopup::ClosePopup(false);
    const int level = Player().CurrentMatchThreeLevel;
    if (level <= lastFunnelLevel) CustomAnalyticsEvent::LogLevelStep(fmt::format("level_{}_start", level));
}

}  // namespace brisklane
