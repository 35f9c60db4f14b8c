/*
 * Sends requests to the popup manager of a popup layer built from a template, lets simulated time
 * pass, then checks the top popup, the children of popupParentObj and the log. Open only makes a
 * request, which may wait in the queue, while OpenFully forces the popup above the others and
 * waits until it is on top. A popup that is still opening doesn't count as the top one, so the
 * tests run frames between a request and its check. The lengths of these runs decide which phase
 * of the opening or closing animation a test sees.
 */
#include "engine/core/ScopedPause.h"
#include "engine/device/Input.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/Button.h"
#include "game/dialogs/OneButtonImagePopup.h"
#include "game/interfaces/HomeTutorial.h"
#include "game/popups/BasePopup.h"
#include "game/popups/ContextButton.h"
#include "game/popups/PopupManager.h"
#include "game/rewards/GenericRewardData.h"
#include "tests/kit/UiTest.h"

namespace brisklane {
namespace {

using enum eGamePopups;

// These tests use popups of the game, but don't depend on their contents.
class PopupManagerTest : public kit::UiTest {
protected:
    // Manager() dereferences the instance without a check, so the layer has to exist before a test
    // makes its first request.
    PopupManagerTest() {
        CreateFromTemplate("common/popup_layer");
        RunFrame();
    }
    static PopupManager& Manager() { return *PopupManager::Instance(); }
    eGamePopups Top() const { return Manager().TopPopup() ? Manager().TopPopup()->popup : NONE; }
    // The four null values still count as data: the log reports "4 values", and a repeated request
    // with them isn't dropped as a duplicate. A test of dropped duplicates has to pass an empty
    // list instead.
    void Open(eGamePopups popup, bool forced = false) {
        Manager().OpenPopup(popup, {nullptr, nullptr, nullptr, nullptr}, {.forceOpen = forced});
    }
    // The request is forced because an open popup would otherwise keep it in the queue. A failing
    // ASSERT_EQ leaves only this helper, so the calling test goes on.
    void OpenFully(eGamePopups popup) {
        Open(popup, true);
        Run(0.5);
        ASSERT_EQ(Top(), popup);
    }
    // The half second lets the popup that the key opened or closed finish its animation before the
    // test looks at Top().
    void PressBack() {
        Input::PressKey(Key::Back);
        RunFrame();
        Input::ReleaseKey(Key::Back);
        Run(0.5);
    }
};

TEST_F(PopupManagerTest, PopupsOpenOneAfterTheOther) {
    Open(ONE_ACTION_POPUP);
    EXPECT_EQ(Top(), NONE) << "still opening";
    EXPECT_TRUE(Manager().IsPopupOpenedOrOpening());
    Open(CONFIRMATION_POPUP);
    Open(ONE_ACTION_IMAGE_POPUP);
    EXPECT_TRUE(log.Has("OpenPopup ONE_ACTION_POPUP - 4 values - False - False - "));
    EXPECT_TRUE(log.Has("OpenPopup Queued CONFIRMATION_POPUP"));

    // Closing must leave no top popup at that moment, since the next one can only have begun to
    // open. The run of a second at the start of each round gives it time to finish.
    for (const eGamePopups expected : {ONE_ACTION_POPUP, CONFIRMATION_POPUP, ONE_ACTION_IMAGE_POPUP}) {
        Run(1);
        EXPECT_EQ(Top(), expected);
        Manager().TopPopup()->ClosePopup(true);
        if (Manager().TopPopup()) ADD_FAILURE() << "two popups are open at once";
    }
    Run(1);
    EXPECT_FALSE(Manager().IsPopupOpenedOrOpening());
}

// Otherwise, the screen behind them would flash up.
TEST_F(PopupManagerTest, NextPopupAppearsWhileTheLastOneIsClosing) {
    OpenFully(ONE_ACTION_POPUP);
    // The weak reference turns false once the popup is destroyed, so it shows whether the closing
    // popup still exists.
    const WeakRef<BasePopup> last = Manager().TopPopup();
    Open(CONFIRMATION_POPUP);
    last->ClosePopup(false);
    // Two frames are shorter than the closing animation, so the old popup and the new one must
    // exist side by side.
    RunFrames(2);
    EXPECT_TRUE(last);
    EXPECT_TRUE(Manager().popupParentObj->Find("Confirmation"));
}

TEST_F(PopupManagerTest, DuplicateRequestsWithoutDataAreDropped) {
    // Closes each popup that comes to the top and counts it, until a whole second passes without
    // one. Afterwards the manager is empty for the next round.
    const auto countSeen = [this] {
        int seen = 0;
        for (Run(1); Manager().TopPopup(); Run(1), ++seen) Manager().TopPopup()->ClosePopup(false);
        return seen;
    };
    for (const bool forced : {false, true}) {
        Open(ONE_ACTION_POPUP, forced);
        Open(ONE_ACTION_POPUP, forced);
        EXPECT_EQ(countSeen(), 2) << forced;
        // With no values, the second and third request equal the first and are dropped, so only
        // one popup is seen, whether forced or not.
        for (int request = 0; request < 3; ++request) Manager().OpenPopup(QUIT_CONFIRMATION, {}, {.forceOpen = forced});
        EXPECT_EQ(countSeen(), 1) << forced;
    }
}

TEST_F(PopupManagerTest, ButtonCannotOpenItsPopupTwice) {
    SceneObject& canvas = Build(R"(<object><Canvas order="-1"/>
        <object name="Opener" size="100 100" at="0 900"><Image/><Button/></object></object>)");
    SceneObject& opener = *canvas.Find("Opener");
    opener.Get<Button>()->pressed.Add([&] { Open(ONE_ACTION_POPUP, true); });
    // Five taps in five frames all fall into the opening animation. The request is forced and
    // carries values, so neither the queue nor the check for duplicates would hold back the later
    // ones: the opening popup has to keep taps from the button.
    for (int tap = 0; tap < 5; ++tap) {
        Input::Press(OnScreen(opener));
        Input::Release(OnScreen(opener));
        RunFrame();
    }
    EXPECT_EQ(Manager().CountAll(), 1u);
}

TEST_F(PopupManagerTest, PopupIsInvisibleUntilItIsFilled) {
    Open(ONE_ACTION_POPUP);
    // The request itself creates the popup's object, so the child exists before a frame has run.
    const auto& look = *Manager().popupParentObj->Child(0).Get<CanvasGroup>();
    EXPECT_EQ(look.alpha, 0);
    RunFrame();
    EXPECT_EQ(look.alpha, 1);
}

TEST_F(PopupManagerTest, ForcedPopupOpensOnTop) {
    OpenFully(ONE_ACTION_POPUP);
    OpenFully(CONFIRMATION_POPUP);
    Manager().TopPopup()->ClosePopup(false);
    Run(0.5);
    // The first popup stayed open below the second, so it is on top again without a new request.
    EXPECT_EQ(Top(), ONE_ACTION_POPUP);
    EXPECT_FALSE(log.Has("can't move"));
}

TEST_F(PopupManagerTest, PopupCanCloseBelowOthers) {
    OpenFully(ONE_ACTION_POPUP);
    const WeakRef<BasePopup> below = Manager().TopPopup();
    OpenFully(CONFIRMATION_POPUP);
    below->ClosePopup(true);
    Run(0.5);
    EXPECT_FALSE(below);
    EXPECT_EQ(Top(), CONFIRMATION_POPUP);

    Open(ONE_ACTION_IMAGE_POPUP, true);
    // The popup is looked up by its object's name because TopPopup() doesn't return it while it is
    // opening. Closing it in this state must not remove the finished popup below.
    Manager().popupParentObj->Find("OneActionImage")->Get<BasePopup>()->ClosePopup(true);
    EXPECT_EQ(Top(), CONFIRMATION_POPUP) << "the other one is still opening";
    Run(1);
    EXPECT_EQ(Manager().popupParentObj->ChildCount(), 1u);
}

TEST_F(PopupManagerTest, PopupReportsOnceThatItWasClosed) {
    // The order matters: the last way destroys popupParentObj, so no popup could open after it.
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"its ×", [this] { Tap(*Manager().popupParentObj->Find("OneActionImage/Frame/Close")); }},
        {"a tap outside",
         [this] {
             Tap(Vec2{5, 5});
         }},
        {"the back key", [this] { PressBack(); }},
        {"a link", [] { Manager().PopAllFromStack(); }},
        {"the scene's end", [] { Manager().popupParentObj->Destroy(); }}};
    for (const auto& [name, close] : ways) {
        int pressed = 0, closed = 0;
        OneButtonImagePopup::Open({.pressed = [&] { ++pressed; }, .closed = [&] { ++closed; }});
        Run(1);
        ASSERT_EQ(Top(), ONE_ACTION_IMAGE_POPUP);
        close();
        Run(0.5);
        EXPECT_EQ(Top(), NONE) << name;
        // Exactly one call is expected, although a popup may be both closed and destroyed. The
        // pressed callback belongs to the popup's button, which none of these ways uses.
        EXPECT_EQ(closed, 1) << name;
        EXPECT_EQ(pressed, 0) << name;
    }
}

TEST_F(PopupManagerTest, DoubleTapDoesNotCloseTheNewPopup) {
    Open(CONFIRMATION_POPUP);
    // These taps come roughly 0.1 to 0.4 seconds after the request and must all be ignored. The
    // one after another half second closes the popup.
    for (int tap = 0; tap < 4; ++tap) {
        Run(0.1);
        Tap(Vec2{5, 5});
    }
    EXPECT_EQ(Top(), CONFIRMATION_POPUP);
    Run(0.5);
    Tap(Vec2{5, 5});
    EXPECT_EQ(Top(), NONE);
}

// Otherwise, the last swipe on the board could buy more moves.
TEST_F(PopupManagerTest, TouchThatBeganTooEarlyDoesNotPressAButton) {
    Open(CONFIRMATION_POPUP);
    Run(0.5);
    const SceneObject& close = *Manager().popupParentObj->Find("Confirmation/Frame/Close");
    // The popup is already on top after half a second, but a touch that begins now is still too
    // early. Its start decides, so releasing it half a second later must not press the button
    // either.
    Input::Press(OnScreen(close));
    Run(0.5);
    Input::Release(OnScreen(close));
    RunFrame();
    EXPECT_EQ(Top(), CONFIRMATION_POPUP);
    Tap(close);
    EXPECT_EQ(Top(), NONE);
}

TEST_F(PopupManagerTest, QueuedPopupsKeepTheirOrder) {
    struct {
        const char* name;
        std::function<void()> close;
    } const ways[] = {{"one above the other",
                       [this] {
                           Manager().TopPopup()->ClosePopup(false);
                           Run(1);
                           EXPECT_EQ(Top(), ONE_ACTION_POPUP);
                           Manager().TopPopup()->ClosePopup(false);
                       }},
                      {"both at once", [this] { Manager().PopAllFromStack(); }}};
    for (const auto& [name, close] : ways) {
        SCOPED_TRACE(name);
        OpenFully(ONE_ACTION_POPUP);
        OpenFully(CONFIRMATION_POPUP);
        // A second ONE_ACTION_POPUP may wait while the first is open, as the values passed by Open
        // keep it from being dropped.
        for (const eGamePopups waiting : {QUIT_CONFIRMATION, ONE_ACTION_IMAGE_POPUP, ONE_ACTION_POPUP}) Open(waiting);
        close();
        // The stack may be empty at this moment, but the new request has to line up behind the
        // three waiting ones.
        Open(CONFIRMATION_POPUP);  // while they are closing
        for (const eGamePopups expected :
             {QUIT_CONFIRMATION, ONE_ACTION_IMAGE_POPUP, ONE_ACTION_POPUP, CONFIRMATION_POPUP}) {
            Run(1);
            EXPECT_EQ(Top(), expected);
            Manager().TopPopup()->ClosePopup(false);
        }
        // Lets the last popup finish closing, so that the next way starts with nothing open.
        Run(1);
    }
}

TEST_F(PopupManagerTest, HubPopupWaitsForTheHubAndIsDroppedIfUnwanted) {
    bool isWanted = true;
    // Held in an optional so that the test can end the absence with reset() while the rest of the
    // scope lives on.
    std::optional<AwayFromHub> away(std::in_place);
    // The condition captures isWanted by reference, so a change after the request still counts
    // when the popup's turn comes.
    const auto request = [&](eGamePopups popup) {
        Manager().OpenPopup(popup, {nullptr, nullptr, nullptr, nullptr},
                            {.atHub = true, .isWanted = [&isWanted] { return isWanted; }});
    };
    request(ONE_ACTION_POPUP);
    // This later request overtakes the one for the hub, which must wait without blocking the
    // queue.
    Open(CONFIRMATION_POPUP);
    Run(1);
    EXPECT_EQ(Top(), CONFIRMATION_POPUP);
    Manager().TopPopup()->ClosePopup(false);
    Run(1);
    EXPECT_EQ(Top(), NONE);
    away.reset();
    Run(1);
    EXPECT_EQ(Top(), ONE_ACTION_POPUP);

    request(ONE_ACTION_IMAGE_POPUP);
    Open(CONFIRMATION_POPUP);
    // The popup was wanted when it was requested but no longer is when its turn comes, so the
    // manager skips it and opens the next one.
    isWanted = false;
    Manager().TopPopup()->ClosePopup(false);
    Run(1);
    EXPECT_EQ(Top(), CONFIRMATION_POPUP);
}

TEST_F(PopupManagerTest, MissingTemplateDoesNotBlockOtherPopups) {
    // The added entry leads ONE_ACTION_POPUP to a template that doesn't exist. One such request
    // comes first and one between two valid ones, and each logs one error, hence two.
    Manager().popupList.push_back({ONE_ACTION_POPUP, {"popups/missing"}});
    Open(ONE_ACTION_POPUP);
    Open(CONFIRMATION_POPUP);
    Open(ONE_ACTION_POPUP);
    Open(QUIT_CONFIRMATION);
    Run(1);
    EXPECT_EQ(Top(), CONFIRMATION_POPUP);
    Manager().TopPopup()->ClosePopup(true);
    Run(1);
    EXPECT_EQ(Top(), QUIT_CONFIRMATION);
    EXPECT_EQ(log.Errors().size(), 2u);
}

TEST_F(PopupManagerTest, FailedPopupDoesNotBlockOthers) {
    constexpr int noSuchMood = 99;
    Manager().OpenPopup(GENERIC_REWARD_POPUP, {GenericRewardData(), "Gift", noSuchMood});
    Open(CONFIRMATION_POPUP);
    Run(1);
    EXPECT_EQ(Top(), CONFIRMATION_POPUP);
    // The only child is the confirmation, so the failed popup must not leave a half-built object
    // behind.
    EXPECT_EQ(Manager().popupParentObj->ChildCount(), 1u);
    EXPECT_TRUE(log.Has("Can't open the popup GENERIC_REWARD_POPUP"));
}

TEST_F(PopupManagerTest, PopupNeedsOnlyATemplate) {
    // This name gets a value beyond TERMS_CONDITIONS_POPUP that stays the same for each lookup and
    // leads back to the name. A misspelt name throws instead of getting a value of its own.
    const eGamePopups tasks = ReadPopupName("AREA_TASKS_POPUP");
    EXPECT_GT(tasks, TERMS_CONDITIONS_POPUP);
    EXPECT_EQ(tasks, PopupNamed("AREA_TASKS_POPUP"));
    EXPECT_NE(tasks, PopupNamed("USER_NAME_POPUP"));
    EXPECT_EQ(NameOf(tasks), "AREA_TASKS_POPUP");
    EXPECT_EQ(ReadPopupName("LEVEL_GOALS"), LEVEL_GOALS);
    EXPECT_THROW(ReadPopupName("AREA_TASK_POPUP"), FormatException);
}

TEST_F(PopupManagerTest, TapsDuringTheOpeningAnimationAreIgnored) {
    OpenFully(ONE_ACTION_POPUP);
    Open(CONFIRMATION_POPUP, true);
    // Eight frames end in the middle of the opening animation, so the close button exists but must
    // not react yet.
    RunFrames(8);
    Tap(*Manager().popupParentObj->Find("Confirmation/Frame/Close"));
    Run(0.5);
    EXPECT_EQ(Top(), CONFIRMATION_POPUP);
    Tap(*Manager().popupParentObj->Find("Confirmation/Frame/Close"));
    Run(0.5);
    EXPECT_EQ(Top(), ONE_ACTION_POPUP);
}

TEST_F(PopupManagerTest, PopupsAreAnimatedWhileTheGameIsPaused) {
    // The pause lasts until the end of the test, so both animations have to finish without game
    // time.
    const ScopedPause pause;
    OpenFully(CONFIRMATION_POPUP);
    Manager().TopPopup()->ClosePopup(false);
    Run(0.5);
    EXPECT_EQ(Manager().popupParentObj->ChildCount(), 0u);
}

TEST_F(PopupManagerTest, CachedPopupIsReused) {
    OpenFully(ONE_ACTION_POPUP);
    // With this flag, closing only deactivates the popup, so the weak reference stays valid and
    // the next request shows the same object. The second round checks that a reused popup can be
    // kept again.
    Manager().TopPopup()->dontDestroyOnClose = true;
    const WeakRef<BasePopup> kept = Manager().TopPopup();
    for (int time = 0; time < 2; ++time) {
        kept->ClosePopup(false);
        Run(0.5);
        ASSERT_TRUE(kept);
        EXPECT_FALSE(kept->IsActive());
        OpenFully(ONE_ACTION_POPUP);
        EXPECT_EQ(kept, Manager().TopPopup());
    }
}

TEST_F(PopupManagerTest, PopupWithoutAnAnimatorSlides) {
    SceneObject& object = SceneObject::Create("Plain", Manager().popupParentObj.Get());
    object.SetRect({.size = {900, 1000}});
    auto& popup = object.Add<BasePopup>();
    bool open = false, closed = false;
    popup.OnOpen([&] { open = true; }, {});
    // The popup starts at 1920 plus its own height of 1000, so at 2920.
    EXPECT_FLOAT_EQ(object.Position().y, 1920 + 1000);
    Run(0.41);
    // The slide overshoots its goal by about 150 before it settles at 0, and only then is the open
    // callback due.
    EXPECT_NEAR(object.Position().y, -150, 20);
    EXPECT_FALSE(open);
    Run(0.25);
    EXPECT_FLOAT_EQ(object.Position().y, 0);
    EXPECT_TRUE(open);
    // The popup is destroyed after closing, so the plain reference must not be used to check this.
    const WeakRef<BasePopup> left = &popup;
    popup.OnClose([&] { closed = true; });
    Run(0.45);
    EXPECT_TRUE(closed);
    EXPECT_FALSE(left);
}

TEST_F(PopupManagerTest, BackKeyClosesThePopupOrAsksToQuit) {
    PressBack();
    EXPECT_EQ(Top(), QUIT_CONFIRMATION);
    PressBack();
    EXPECT_EQ(Top(), NONE);

    OpenFully(ONE_ACTION_POPUP);
    Manager().TopPopup()->closeOnBack = false;
    // With closeOnBack off, the key neither closes the popup nor asks to quit.
    PressBack();
    EXPECT_EQ(Top(), ONE_ACTION_POPUP);

    // While a registered tutorial blocks the screen, the back key asks to quit even though a popup
    // is open. The next press closes only that question.
    struct FakeTutorial : HomeTutorial {
        FakeTutorial() { Register(); }
        bool BlocksScreen() override { return true; }
    } tutorial;
    PressBack();
    EXPECT_EQ(Top(), QUIT_CONFIRMATION) << "above the tutorial's popup";
    PressBack();
    EXPECT_EQ(Top(), ONE_ACTION_POPUP);
}

TEST_F(PopupManagerTest, ContextButtonHidesAtTheNextTap) {
    SceneObject& canvas = Build(R"(<object><Canvas/>
        <object name="Opener" size="100 100" at="0 300"><Image/><Button/></object>
        <object name="Bubble" size="100 100"><ContextButton topNodePanel="Top" bottomNodePanel="Bottom"/>
          <object name="Top"/><object name="Bottom" rect="stretch"><Image/><Button press="BtnDelegate"/></object></object></object>)");
    auto& bubble = *canvas.Find("Bubble")->Get<ContextButton>();
    SceneObject& opener = *canvas.Find("Opener");
    int calls = 0;
    Vec2 place = opener.WorldPosition();
    // The place is captured by reference, so the change further down takes effect at the next tap
    // on the opener.
    opener.Get<Button>()->pressed.Add([&] { bubble.Show(place, [&] { ++calls; }); });

    Tap(opener);
    EXPECT_TRUE(bubble.IsActive());
    EXPECT_TRUE(bubble.topNodePanel->IsActive());
    Tap(Vec2{5, 5});
    EXPECT_FALSE(bubble.IsActive());

    // Negating the position mirrors it about the origin, where the bubble has to hide its top
    // panel.
    place = place * -1;
    Tap(opener);
    EXPECT_FALSE(bubble.topNodePanel->IsActive());
    Tap(*bubble.bottomNodePanel);
    // One call in total also proves that the tap elsewhere hid the bubble without running the
    // action.
    EXPECT_EQ(calls, 1);
    EXPECT_FALSE(bubble.IsActive());
}

}  // namespace
}  // namespace brisklane
