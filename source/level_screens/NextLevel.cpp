/*
 * Finds the level or league stage that the player is due to play, reads its text and tells whether
 * playing is possible. Callers that get no level from ReadNextLevel can use ExplainMissingLevel
 * for the message. GotoMetaMainScreen is the way back from a level and hands over to the loading
 * screen.
 */
#include "level_screens/NextLevel.h"

#include "board/level_flow/ProfilePlayerState.h"
#include "engine/core/Log.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/TutorialScripts.h"
#include "game/dialogs/OneActionButtonPopup.h"
#include "game/interfaces/Ads.h"
#include "game/interfaces/LiveEvents.h"
#include "game/lives/LivesManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/MusicBase.h"
#include "level_screens/LoadingScreen.h"

namespace brisklane {

namespace {

// Parsing and checking the board both report errors by exception, which ends here as a log entry
// and `nullopt`.
std::optional<LevelConfig> Read(const std::string& text, int number) {
    LevelConfig level;
    try {
        level.ProcessGameDataFromString(text, number);
        level.CheckBoard();
    } catch (const std::exception& error) {
        LogError("Can't read level {}: {}", number, error.what());
        return std::nullopt;
    }
    return level;
}

}  // namespace

int NextLevelNumber(eGameMode mode) {
    const UserData& player = Player();
    return mode == eGameMode::LEAGUE_PROGRESSION ? player.CurrentLeagueStage : player.CurrentMatchThreeLevel;
}

std::optional<LevelConfig> ReadNextLevel(eGameMode mode) {
    const bool league = mode == eGameMode::LEAGUE_PROGRESSION;
    // A league stage is first translated into the number of the level it uses.
    const int number = league ? League::Get().LevelOfStage(NextLevelNumber(mode)) : NextLevelNumber(mode);
    const std::optional<std::string> text = LocalDataManager::Instance().GetLevelTextAsset(number, !league);
    // The packaged text is tried just when a text was found but couldn't be read.
    if (!text) return std::nullopt;
    const std::optional<LevelConfig> level = Read(*text, number);
    // Fall back to the packaged text, like the level itself.
    return level ? level : Read(PackagedLevelText(number, !league).value_or(""), number);
}

// The last level itself still counts as playable: with MaxLevels at 100, level 100 isn't past the
// end, but 101 is.
bool IsPastLastLevel() { return NextLevelNumber() > LoadedGameConfigurations::Instance().apFtueConfig->MaxLevels; }

void ExplainMissingLevel() {
    if (IsPastLastLevel())
        OneActionButtonPopup::Open({"strComingSoon", "strMoreLevelsComing", "strClose"});
    else
        OneActionButtonPopup::Open({"strLevelBrokenTitle", "strLevelBroken", "strClose"});
}

bool CanPlayLevel() {
    // Without a lives manager, nothing limits playing.
    const LivesManager* lives = LivesManager::Instance().Get();
    return !lives || lives->IsInfiniteActive() || lives->LivesCount() > 0;
}

void GotoMetaMainScreen() {
    Interstitials::Get().ShowInterstitial(AdPlacement::LevelEndInterstitial, 1);
    if (MusicBase::Instance()) MusicBase::Instance()->Play(MusicBase::Instance()->ExternalBg, true);
    // Set before the transition starts.
    MetaIngameDataBridge::Instance().LoadingMetaFromGame = true;
    if (LoadingScreen::Instance()) LoadingScreen::Instance()->LoadingAction(true, true);
}

}  // namespace brisklane
