#include <gmock/gmock.h>

#include "board/LevelManager.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "engine/device/Device.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/ui/Touch.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/profile/ProfileFile.h"
#include "level_screens/tutorials/FtueManager.h"
#include "level_screens/tutorials/TutorialOverlay.h"
#include "privacy_growth/consent/TermsConditionsPopup.h"
#include "progression/areas/AreaBar.h"
#include "tests/kit/UiTest.h"

namespace brisklane {
namespace {

// The whole game offline, with a new player who has answered the first questions.
class FirstStepsTest : public kit::UiTest {
protected:
    FirstStepsTest() {
        ReplaceFile(
            DataFolder::Root() / "data.bin",
            WriteProfile(
                {{{"PlayerSelectedAge", "30"}, {TermsConditionsPopup::acceptedKey, "OK"}, {"GDPRConsent", "True"}}}));
        Device::SetOffline(true);
        waitsForOutsideWork = true;
    }
    ~FirstStepsTest() override { Device::SetOffline(false); }

    static bool IsPlaying() {
        return LevelManager::Instance() && LevelManager::Instance()->gameStatus() == GameState::Playing;
    }
    // The home screens have no camera of their own.
    static Vec2 ToScreen(Vec2 place) {
        const Camera* camera = Camera::Main();
        return camera ? camera->WorldToScreen(place) : place;
    }
    // Returns where a dialogue, a tutorial or a won level wants the player to tap.
    std::optional<Vec2> FindRequestedTap() {
        for (const VisibleElement& element : FindVisibleElements())
            for (const char* place : {"Skip", "NamePanel/Continue", "Bubble/Text", "Collect"})
                if (IsNamed(element.path, place)) return element.screenPoint;
        const FtueManager* tutorial = FtueManager::Instance().Get();
        const SceneObject* hand = tutorial ? &tutorial->overlay->pointerObj->Object() : nullptr;
        if (hand && hand->IsActive()) return ToScreen(hand->WorldPosition());
        return std::nullopt;
    }
    // True after all tutorials except the last one, in which the player wins another level.
    static bool HasFinishedTutorials() { return CustomDataManager::Instance() && Player().FtueStagesCompleted >= 4; }
    // Taps where the game asks for it, up to `steps` times. Stops early in a level or after the tutorials. Returns the
    // number of taps.
    int FollowInstructions(int steps = 100) {
        int done = 0;
        for (int round = 0; round < 200 && done < steps && !IsPlaying() && !HasFinishedTutorials(); ++round) {
            Run(0.5);
            const auto place = FindRequestedTap();
            if (!place) continue;
            Tap(*place);
            ++done;
        }
        return done;
    }
    // Follows the game for each of these numbers of taps, and restarts it after each.
    void FollowWithRestarts(std::initializer_list<int> parts) {
        for (const int steps : parts) {
            FollowInstructions(steps);
            EXPECT_FALSE(IsPlaying());
            Scenes::ReplaceAll("splash");
            RunFrames(2);
        }
    }
    static void WinLevel() {
        ASSERT_TRUE(IsPlaying());
        LevelManager::Instance()->SetGameStatus(GameState::PreWinAnimations);
    }
};

TEST_F(FirstStepsTest, LeadToTheFirstLevelAndThenToTheFirstDecoration) {
    Scenes::ReplaceAll("presplash");
    EXPECT_EQ(FollowInstructions(), 3) << "expected a line of dialogue, and Play twice";
    WinLevel();
    const int supplies = Player().SuppliesCount;
    FollowInstructions();
    EXPECT_TRUE(HasFinishedTutorials());
    EXPECT_EQ(Player().SuppliesCount, supplies - 1);
    Run(1);
    EXPECT_EQ(AreaBar::Instance()->muralProgressText->text, "1/10");
    EXPECT_THAT(Player().PlayerName.Get(), testing::StartsWith("Guest"));
}

TEST_F(FirstStepsTest, ContinueAfterARestartAtAnyPoint) {
    Scenes::ReplaceAll("presplash");
    FollowWithRestarts({1, 2, 1});
    FollowInstructions();
    WinLevel();
    const int supplies = Player().SuppliesCount;
    FollowWithRestarts({1, 3, 5, 6});
    FollowInstructions();
    EXPECT_TRUE(HasFinishedTutorials());
    EXPECT_EQ(Player().SuppliesCount, supplies - 1) << "expected to be led to a decoration only once";
}

}  // namespace
}  // namespace brisklane
