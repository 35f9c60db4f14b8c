/*
 * Builds small screens from markup and operates their parts: a foldout, objects that take turns by
 * day, a slider with a label and a panel for text input. The attributes of a part name the objects
 * it controls, and a frame is run after building where the part has to start first. Each test then
 * acts on the part and checks which objects are active or what text arrives.
 */
#include "engine/core/Clock.h"
#include "engine/draw/Label.h"
#include "engine/scene/World.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "game/screen_parts/FoldoutHelper.h"
#include "game/screen_parts/ODFolderInputPanel.h"
#include "game/screen_parts/SliderWithText.h"
#include "tests/kit/UiTest.h"

namespace brisklane {
namespace {

class ScreenParts : public kit::UiTest {};

TEST_F(ScreenParts, FoldoutRemembersItsState) {
    // Each call builds a new object with the same name, so a state that carries over must have
    // been stored outside the object.
    const auto make = [this]() -> FoldoutHelper& {
        SceneObject& made =
            Build(R"(<object name="Tools"><Canvas/><FoldoutHelper btnPlus="Plus" btnMinus="Minus" content="Content"/>
                                     <object name="Plus"/><object name="Minus"/><object name="Content"/></object>)");
        RunFrame();
        return *made.Get<FoldoutHelper>();
    };
    FoldoutHelper& first = make();
    EXPECT_FALSE(first.content->IsActive());
    first.Toggle();
    EXPECT_TRUE(first.content->IsActive());
    EXPECT_FALSE(first.btnPlus->IsActive());
    FoldoutHelper& second = make();
    EXPECT_TRUE(second.content->IsActive());
    second.OnBtnMinus();
    // The third foldout shows that closing is remembered too, not just opening.
    EXPECT_FALSE(make().content->IsActive());
}

TEST_F(ScreenParts, ObjectsTakeTurnsFromDayToDay) {
    SceneObject& made = Build(R"(<object><ActivateOneOf list="Sun, Rain, Snow" byDay="true"/>
                                 <object name="Sun"/><object name="Rain"/><object name="Snow"/></object>)");
    RunFrame();
    const auto shown = [&made] {
        std::string names;
        for (const char* name : {"Sun", "Rain", "Snow"})
            if (made.Need(name).IsActive()) names += name;
        return names;
    };
    const auto resumeAfter = [&](std::chrono::hours hours) {
        World::SendPaused(true);
        Clock::MoveWallClock(hours);
        World::SendPaused(false);
        return shown();
    };
    // The first object depends on the date of the test clock, so the next one is derived from it,
    // with the list starting over after Snow.
    const std::string first = shown(), next = first == "Sun" ? "Rain" : first == "Rain" ? "Snow" : "Sun";
    EXPECT_EQ(resumeAfter(std::chrono::hours(0)), first);
    EXPECT_EQ(resumeAfter(std::chrono::hours(24)), next);
    // These 48 hours add to the previous 24, so three days have passed and the three objects have
    // completed their round.
    EXPECT_EQ(resumeAfter(std::chrono::hours(48)), first);
}

TEST_F(ScreenParts, SliderShowsItsValue) {
    SceneObject& made = Build(R"(<object><Canvas/><SliderWithText slider="Slider" text="Text" unit="ms"/>
                                 <object name="Slider"><Slider max="5000" change="OnSliderChange"/></object>
                                 <object name="Text"><Label/></object></object>)");
    RunFrame();
    auto& sliderText = *made.Get<SliderWithText>();
    EXPECT_EQ(sliderText.text->text, "0.00 ms");
    float received = 0;
    sliderText.SetOnChangeFunc([&](float value) { received = value; });
    sliderText.decimals = 1;
    // Setting the value from code also runs the change handler, which updates the label and calls
    // the function. 1234.5 has an exact float value, so it can be compared directly.
    sliderText.slider->SetValue(1234.5f);
    EXPECT_EQ(sliderText.text->text, "1,234.5 ms");
    EXPECT_EQ(received, 1234.5f);
}

TEST_F(ScreenParts, InputPanelReturnsTheText) {
    SceneObject& made = Build(R"(<object><Canvas/><object name="Panel"><ODFolderInputPanel inputField="Field"/>
                                 <object name="Field"><InputField/></object></object></object>)");
    // The panel hides itself at first, so the search has to include inactive objects.
    auto& panel = *made.GetInChildren<ODFolderInputPanel>(true);
    EXPECT_FALSE(panel.Object().IsActive());
    std::vector<std::string> written;
    // An empty text still closes the panel, but the callback isn't called, so only the first text
    // is written.
    for (const char* text : {"levels/12.txt", ""}) {
        panel.ShowPanel(text, [&](const std::string& line) { written.push_back(line); });
        EXPECT_TRUE(panel.Object().IsActive());
        panel.OnOK();
        RunFrames(2);
        EXPECT_FALSE(panel.Object().IsActive());
    }
    EXPECT_EQ(written, std::vector<std::string>{"levels/12.txt"});
}

}  // namespace
}  // namespace brisklane
