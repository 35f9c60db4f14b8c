/*
 * In debug builds, opens the engineer popup, presses its "Try level" button and expects an answer
 * that explains why the tool can't run yet. The popup layer is created before the popup is opened.
 */
#include "app/EngineerTools.h"
#include "engine/draw/Label.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "foundation/build/DebugBuild.h"
#include "game/popups/PopupManager.h"
#include "tests/kit/UiTest.h"

namespace brisklane {
namespace {

using EngineerPopupTest = kit::UiTest;

TEST_F(EngineerPopupTest, ShowsWhyAToolFails) {
    if (!IsDebugBuild()) GTEST_SKIP() << "only debug builds have this popup";
    CreateFromTemplate("common/popup_layer");
    RunFrame();
    PopupManager::Open(PopupNamed("ENGINEER_POPUP"));
    Run(1);
    const auto* page = Scenes::FindFirst<EngineerPopup>();
    ASSERT_TRUE(page);
    // The button is found by its visible label, so renaming that breaks the test.
    for (Button* button : Scenes::FindAll<Button>()) {
        const Label* name = button->Object().GetInChildren<Label>();
        if (name && name->text == "Try level") button->pressed();
    }
    EXPECT_EQ(page->answer->text, "the game is still starting");
}

}  // namespace
}  // namespace brisklane
