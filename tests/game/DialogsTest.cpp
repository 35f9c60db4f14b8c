/*
 * Tests the general dialogs the way a player uses them: open one, tap a button or press the back
 * key, then check the callbacks and whether a popup is still on top. The fixture loads the texts
 * and creates the popup layer before a dialog is opened. Opening and closing take time, so the
 * helpers run the game for a moment before the tests look at the result.
 */
#include "engine/draw/Label.h"
#include "game/dialogs/ConfirmationPopup.h"
#include "game/dialogs/OneActionButtonPopup.h"
#include "game/dialogs/OneButtonImagePopup.h"
#include "game/popups/PopupManager.h"
#include "game/texts/LanguageManager.h"
#include "tests/kit/UiTest.h"

namespace brisklane {
namespace {

class DialogsTest : public kit::UiTest {
protected:
    DialogsTest() {
        LanguageManager::Instance().LoadBuiltInTexts();
        CreateFromTemplate("common/popup_layer");
        RunFrame();
    }
    // Waits until the new dialog is open, and returns it.
    SceneObject& Dialog() {
        Run(0.6);
        return PopupManager::Instance()->TopPopup()->Object();
    }
    // Needs an open dialog. The wait afterwards lets it finish closing, so that IsOpen can be
    // checked at once.
    void TapOn(std::string_view path) {
        Tap(*PopupManager::Instance()->TopPopup()->Object().Find(path));
        Run(0.6);
    }
    static bool IsOpen() { return PopupManager::Instance()->TopPopup(); }
};

TEST_F(DialogsTest, ActionRunsOnceAndClosesTheDialog) {
    int actions = 0;
    OneActionButtonPopup::Open({"strRewards", "strLevelNumber", "strOkay", 50}, [&] { ++actions; });
    SceneObject& dialog = Dialog();
    EXPECT_EQ(dialog.Find("Frame/Message")->Get<Label>()->text, "Level 50");
    // No frame runs between the two taps, so the second one reaches a dialog that is still there
    // and must be ignored.
    Tap(*dialog.Find("Frame/Action"));
    Tap(*dialog.Find("Frame/Action"));
    EXPECT_EQ(actions, 1);
    Run(0.6);
    EXPECT_FALSE(IsOpen());
}

TEST_F(DialogsTest, LockedDialogClosesOnlyThroughItsButton) {
    OneActionButtonPopup::OpenLocked({"strFailed", "strIapFailed", "strOkay"});
    SceneObject& dialog = Dialog();
    EXPECT_FALSE(dialog.Get<BasePopup>()->closeOnBack);
    EXPECT_FALSE(dialog.Find("Frame/Close")->IsActive());
    // Near the corner of the screen, away from the dialog's buttons.
    Tap(Vec2{5, 5});
    Run(0.6);
    EXPECT_TRUE(IsOpen());
    TapOn("Frame/Action");
    EXPECT_FALSE(IsOpen());
}

TEST_F(DialogsTest, ConfirmationReportsOneChoiceHoweverItIsClosed) {
    // The back key means "no" in a normal dialog, but "yes" in a locked one.
    const struct {
        void (*open)(ConfirmationPopup::Texts, std::function<void(bool)>, PopupOptions);
        std::string_view way;
        bool means;
    } cases[] = {
        {ConfirmationPopup::Open, "Frame/Yes", true},       {ConfirmationPopup::Open, "Frame/No", false},
        {ConfirmationPopup::Open, "Frame/Close", false},    {ConfirmationPopup::Open, "back key", false},
        {ConfirmationPopup::OpenLocked, "Frame/Yes", true}, {ConfirmationPopup::OpenLocked, "Frame/No", false},
        {ConfirmationPopup::OpenLocked, "back key", true},
    };
    for (const auto& [open, way, means] : cases) {
        SCOPED_TRACE(way);
        // A list instead of a flag, so that a missing or repeated answer fails as well.
        std::vector<bool> answers;
        open({"Leave?", "Really?", "Go", "Stay"}, [&](bool answer) { answers.push_back(answer); }, {});
        EXPECT_EQ(Dialog().Find("Frame/Yes/Text")->Get<Label>()->text, "Go");
        way == "back key" ? PressBack() : TapOn(way);
        EXPECT_EQ(answers, std::vector{means});
        EXPECT_FALSE(IsOpen());
    }
}

TEST_F(DialogsTest, ImageDialogReportsHowItWasClosed) {
    for (const std::string_view way : {"Frame/Action", "Frame/Close"}) {
        std::vector<std::string> left;
        OneButtonImagePopup::Open({.texts = {"", "strLoseLife", ""},
                                   .image = "ui/heart",
                                   .pressed = [&] { left.push_back("Frame/Action"); },
                                   .closed = [&] { left.push_back("Frame/Close"); }});
        Dialog();
        TapOn(way);
        // Exactly one callback may run: the action button must not report `closed` as well.
        EXPECT_EQ(left, std::vector<std::string>{std::string(way)});
    }
}

TEST_F(DialogsTest, ArgumentOfAWrongTypeIsLogged) {
    // Passes an int where the dialog expects a text. The dialog has to open all the same, or
    // Dialog() would find none.
    PopupManager::Open(eGamePopups::ONE_ACTION_POPUP, {7, "strIapFailed", "strOkay"});
    Dialog();
    // The expected text stops at "std::" because the full name of the string type differs between
    // standard libraries.
    EXPECT_TRUE(log.Has("OneActionButtonPopup: argument 0 is int, not std::"));
}

}  // namespace
}  // namespace brisklane
