/*
 * Runs scripted tutorials on a small home scene that is built in code, with taps and keys sent as
 * device input. LoadHome takes the script of a test and stores it in the configuration before the
 * tutorial manager is built. The tests then alternate between input and simulated time, and read
 * back the visible text, the presses of the Play button and the progress saved for the player.
 * Where popups matter, the popup layer is built before the home scene.
 */
#include <gmock/gmock.h>

#include "engine/device/Input.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Display.h"
#include "engine/draw/Label.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Markup.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Touch.h"
#include "game/MetaIngameDataBridge.h"
#include "game/popups/BasePopup.h"
#include "game/popups/PopupManager.h"
#include "level_screens/tutorials/FtueManager.h"
#include "level_screens/tutorials/FtueStep.h"
#include "level_screens/tutorials/TutorialOverlay.h"
#include "tests/kit/PlayerTest.h"

namespace brisklane {
namespace {

using enum eStepType;

class HomeTutorialTest : public kit::PlayerTest {
protected:
    void SetUp() override { Display::Open(Screen::Headless(720, 1280)); }
    void TearDown() override { Display::Close(); }

    // The script goes into the configuration first, since the manager created by the markup below
    // works from it. The half second at the end lets the first step appear, so tests can check its
    // text right after this call.
    void LoadHome(FTUEScriptData script) {
        configs.ftueConfig = ConfigRecord(std::move(script));
        SceneObject::Create("Camera").Add<Camera>();
        SceneObject& hub = SceneObject::Create("Hub");
        hub.Add<Canvas>();
        SceneObject& button = SceneObject::Create("Play", &hub);
        button.SetRect({.at = {0, -300}, .size = {300, 200}});
        play = &button.Add<Button>();
        play->pressed.Add([this] { ++played; });
        BuildObject(ParseMarkup(R"(<object template="tutorial/home"><FtueManager overlay="Tutorial"
            userNamePanel="NamePanel/Panel" userNameInputField="NamePanel/Panel/Name"
            continueBtn="NamePanel/Panel/Continue" continueBtnDisabled="NamePanel/Panel/ContinueOff"/></object>)",
                                "test"));
        Run(0.5);
    }
    static FtueManager& Tutorial() { return *FtueManager::Instance(); }
    // Presses the screen at the centre of the object instead of calling its handler, so whatever
    // lies on top there gets the tap. This is how the tests notice a blocked button. Press and
    // release fall in different frames, and three more frames let the result take effect.
    void Tap(const SceneObject& object) {
        const Vec2 place = Camera::Main()->WorldToScreen(object.WorldRect().Center());
        Input::Press(place);
        RunFrame();
        Input::Release(place);
        RunFrames(3);
    }
    // Gives the text of the first visible element with that name, or an empty string if none is
    // visible. Comparing with "" therefore checks that the bubble is gone.
    static std::string ShownText(std::string_view name = "Bubble/Text") {
        const auto seen = FindVisibleElements();
        const auto text =
            std::ranges::find_if(seen, [name](const VisibleElement& one) { return IsNamed(one.path, name); });
        return text == seen.end() ? "" : text->text;
    }

    Button* play = nullptr;
    int played = 0;
};

TEST_F(HomeTutorialTest, LeadsANewPlayerToTheFirstLevelAndSavesTheStage) {
    // The first stage has four steps and the second only waits for a won level. The third
    // parameter of the first narration names the object to highlight, here the Play button.
    const FTUEScriptData script{.StagesData = {{{{Narration, {"Bottom", "strFTUEWelcome", "Play"}, 0.6f},
                                                 {GetUserName, {}, 0.6f},
                                                 {Narration, {"Top", "strFTUEThatSoundsPerfect"}, 0.6f},
                                                 {ClickButton, {"Play", "0.5"}, 0.6f}}},
                                               {{{WaitForLevelWin, {}, 0}}}}};
    LoadHome(script);
    EXPECT_THAT(ShownText(), testing::HasSubstr("old garden"));
    EXPECT_EQ(ShownText("TapToContinue"), "Tap to continue");
    EXPECT_TRUE(HomeTutorial::Get().BlocksScreen());
    Tap(play->Object());  // highlighted, but can't be pressed yet
    EXPECT_EQ(played, 0);

    EXPECT_THAT(Tutorial().userNameInputField->Text(), testing::MatchesRegex("Guest[0-9]{6}"));
    Tutorial().userNameInputField->SetText("Robin");
    // Confirming the name both saves it and moves on to the narration that mentions it.
    Tap(*Tutorial().continueBtn);
    EXPECT_EQ(player.PlayerName.Get(), "Robin");

    // The text is still being typed. A tap continues only once the text is complete.
    Tap(play->Object());
    Run(3);
    EXPECT_THAT(ShownText(), testing::HasSubstr("Robin"));
    // This tap only closes the finished text. The step that lets the button through starts a
    // moment later, so the press counter must still be 0.
    Tap(play->Object());
    EXPECT_EQ(played, 0);
    Run(0.2);
    Tap(play->Object());
    EXPECT_EQ(played, 1);
    // The tap alone doesn't complete the stage. It is saved once the last step has run out, within
    // the next 0.6 seconds.
    EXPECT_EQ(player.FtueStagesCompleted, 0);
    Run(0.6);
    EXPECT_EQ(player.FtueStagesCompleted, 1);
    Tap(play->Object());  // allowed while the step waits for a won level
    EXPECT_EQ(played, 2);
    EXPECT_FALSE(HomeTutorial::Get().BlocksScreen()) << "the back key must close popups";

    // Both stages of the script are now done, so after the restart the same script must not start
    // a step.
    player.UpdateFtueStageProgress(2);
    Restart(true);
    LoadHome(script);
    EXPECT_FALSE(Tutorial().CurrentStep());
    EXPECT_FALSE(HomeTutorial::Get().BlocksScreen());
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

TEST_F(HomeTutorialTest, SuggestedNameIsNotPraised) {
    LoadHome({.StagesData = {{{{GetUserName, {}, 0.6f}, {Narration, {"Top", "strFTUEThatSoundsPerfect"}, 0.6f}}}}});
    // Continuing without typing keeps the suggested name, and the same narration key must then
    // give a different text.
    Tap(*Tutorial().continueBtn);
    Run(3);
    EXPECT_THAT(ShownText(), testing::HasSubstr("have you here"));
}

TEST_F(HomeTutorialTest, TutorialWaitsForTheRewardOfAWonLevel) {
    // Set before the scene loads, so the tutorial finds the unfinished reward from the start.
    // EndLevel below releases it.
    MetaIngameDataBridge::Instance().LevelCompleted = true;
    LoadHome({.StagesData = {{{{Narration, {"Bottom", "strFTUEWelcome"}, 0.6f}}}}});
    Run(3);
    EXPECT_FALSE(Tutorial().CurrentStep());
    MetaIngameDataBridge::Instance().EndLevel();
    RunFrames(3);
    EXPECT_TRUE(Tutorial().CurrentStep());
}

TEST_F(HomeTutorialTest, MissingThingsDoNotBlockThePlayer) {
    // The steps lack what they need: a button that doesn't exist, a popup that isn't open, an
    // unknown popup name, a text without a key. Each has to give up by itself, or the player would
    // be stuck in front of a blocked screen.
    LoadHome({.StagesData = {{{{ClickButton, {"Nobody"}, 0.6f},
                               {WaitPopupClose, {"LEVEL_GOALS"}, 0},
                               {WaitPopupOpen, {"NO_POPUP", "1"}, 0},
                               {Narration, {"Top"}, 0},
                               {MapUnlock, {}, 0},
                               {WaitNarrationComplete, {}, 0},
                               {Wait, {"1"}, 0},
                               {ClickButton, {"Play"}, 0.6f}}}}});
    Run(9);
    // Takes away the target of the last step while the tutorial is running. That step, too, must
    // end without a press.
    play->Object().SetActive(false);
    Run(6);
    EXPECT_FALSE(Tutorial().CurrentStep());
    EXPECT_FALSE(player.IsFtueRunning());
}

// Popups come first, and the question whether to quit the game appears above the tutorial.
TEST_F(HomeTutorialTest, TutorialWaitsForPopupsAndNeverHidesThem) {
    BuildObject(ParseMarkup(R"(<object template="common/popup_layer"/>)", "test"));
    LoadHome({.StagesData = {{{{ClickButton, {"Play"}, 0.6f}}}}});
    PopupManager& popups = *PopupManager::Instance();
    // Checks that the expected popup is on top, taps one of its controls and makes sure that no
    // popup is left. A failed ASSERT leaves only this lambda, not the test.
    const auto answer = [&](eGamePopups popup, std::string_view control) {
        Run(1);
        ASSERT_TRUE(popups.TopPopup());
        ASSERT_EQ(popups.TopPopup()->popup, popup);
        Tap(*popups.TopPopup()->Object().Find(control));
        Run(1);
        EXPECT_FALSE(popups.IsPopupOpenedOrOpening());
    };
    PopupManager::Open(eGamePopups::HELP_POPUP);
    answer(eGamePopups::HELP_POPUP, "Frame/Close");
    Input::PressKey(Key::Back);
    RunFrame();
    Input::ReleaseKey(Key::Back);
    answer(eGamePopups::QUIT_CONFIRMATION, "Frame/No");
    // The taps on the popups must not have reached the Play button behind them, and the step must
    // still be waiting.
    EXPECT_EQ(played, 0);
    EXPECT_TRUE(Tutorial().CurrentStep());
    Tap(play->Object());
    EXPECT_EQ(played, 1);
    EXPECT_FALSE(Tutorial().CurrentStep());
}

// The player must not be able to tap anything in between.
TEST_F(HomeTutorialTest, TutorialStartsAsSoonAsItsPopupCloses) {
    BuildObject(ParseMarkup(R"(<object template="common/popup_layer"/>)", "test"));
    RunFrame();
    // Opened before the home scene loads, so that the first step finds a popup to wait for.
    PopupManager::Open(eGamePopups::HELP_POPUP);
    LoadHome({.StagesData = {{{{WaitPopupClose, {"HELP_POPUP"}, 0}, {Narration, {"Top", "strFTUEBoosterIntro"}, 0}}}}});
    EXPECT_EQ(ShownText(), "");
    PopupManager::Instance()->TopPopup()->ClosePopup(true);
    // The wait is short because the delay is what is tested: a text that needs longer than 0.3
    // seconds fails here.
    Run(0.3);
    EXPECT_THAT(ShownText(), testing::HasSubstr("booster"));
}

TEST_F(HomeTutorialTest, SingleTutorialIsShownOnceAfterTheFirstSteps) {
    const auto tutorial = eUnforcedFtueEvent::OnPreBoosterIntro;
    FTUEScriptData script{.StagesData = {{{{ClickButton, {"Play"}, 0.6f}}}},
                          .UnforcedScript = {{tutorial, {{{Narration, {"Top", "strFTUEBoosterIntro"}, 0.6f}}}}}};
    LoadHome(script);
    player.AddBooster(BoostType::Stripes_Explosive, 1);
    // Refused, since the first stage is still unfinished. The tap below finishes it.
    EXPECT_FALSE(HomeTutorial::Get().StartTutorial(tutorial, 0.5));
    Tap(play->Object());
    // The script has no entry for this event, so there is nothing to start.
    EXPECT_FALSE(HomeTutorial::Get().StartTutorial(eUnforcedFtueEvent::OnMapVisit, 0.5));

    // Accepted, but shown only after the delay of 0.5 seconds. Until then the screen must stay
    // usable, which the next line checks.
    EXPECT_TRUE(HomeTutorial::Get().StartTutorial(tutorial, 0.5));
    EXPECT_FALSE(HomeTutorial::Get().BlocksScreen()) << "the back key must still close popups";
    Run(1);
    EXPECT_THAT(ShownText(), testing::HasSubstr("booster"));
    EXPECT_TRUE(HomeTutorial::Get().BlocksScreen());
    Tap(play->Object());
    EXPECT_TRUE(player.IsUnforcedFtueEventComplete(tutorial));
    EXPECT_FALSE(HomeTutorial::Get().BlocksScreen());
    // The event is recorded as complete, which keeps the tutorial from being shown again.
    EXPECT_FALSE(HomeTutorial::Get().StartTutorial(tutorial, 0.5));
}

// A tutorial that says "pick one" must let the player do it. It must not force them.
TEST_F(HomeTutorialTest, TextCanOfferAButton) {
    const auto tutorial = eUnforcedFtueEvent::OnBattlePassIntro2;
    // The last parameter names the button that the text offers. With it, the hint to tap anywhere
    // is missing.
    const std::vector<std::string> step{"Top", "strFTUEBoosterIntro", "", "false", "0", "false", "Play"};
    LoadHome({.UnforcedScript = {{tutorial, {{{Narration, step, 0.6f}, {Narration, step, 0.6f}}}}}});
    // Like the first reward of the season pass, the button starts the tutorial that points to it.
    play->pressed.Add([tutorial] { HomeTutorial::Get().StartTutorial(tutorial, 0.2); });
    EXPECT_TRUE(HomeTutorial::Get().StartTutorial(tutorial, 0));
    Run(0.5);
    EXPECT_EQ(ShownText("TapToContinue"), "");
    // A tap on the bubble must neither press the button nor continue the tutorial.
    Tap(*Tutorial().overlay->narrationPanel->Find("Top"));
    EXPECT_EQ(played, 0);
    EXPECT_FALSE(player.IsUnforcedFtueEventComplete(tutorial));
    // Both steps offer the same button, and one press completes them together. The press also asks
    // to start the tutorial again, so the empty text at the end shows that it doesn't return.
    Tap(play->Object());
    EXPECT_EQ(played, 1);
    EXPECT_TRUE(player.IsUnforcedFtueEventComplete(tutorial));
    Run(0.5);
    EXPECT_EQ(ShownText(), "");
}

// The next texts would be about a closed popup, and would cover what the player has opened since.
TEST_F(HomeTutorialTest, TutorialEndsWithThePopupThatItExplains) {
    BuildObject(ParseMarkup(R"(<object template="common/popup_layer"/>)", "test"));
    const auto tutorial = eUnforcedFtueEvent::OnBattlePassIntro1;
    // The two seconds of waiting leave time to open and close a popup before the text is due.
    LoadHome({.UnforcedScript = {{tutorial, {{{Wait, {"2"}, 0}, {Narration, {"Top", "strFTUEPassIntro1"}, 0.6f}}}}}});
    EXPECT_TRUE(HomeTutorial::Get().StartTutorial(tutorial, 0));
    Run(0.2);
    PopupManager::Open(eGamePopups::HELP_POPUP);
    Run(1);
    PopupManager::Instance()->TopPopup()->ClosePopup(true);
    Run(0.3);
    // A second popup must not bring the tutorial back, although it is of the same kind as the
    // first.
    PopupManager::Open(eGamePopups::HELP_POPUP);
    // By now far more than two seconds have passed, so a tutorial that was still alive would show
    // its text.
    Run(3);
    EXPECT_EQ(ShownText(), "");
    // Ending early counts as complete, so it won't be offered again.
    EXPECT_TRUE(player.IsUnforcedFtueEventComplete(tutorial));
}

}  // namespace
}  // namespace brisklane
