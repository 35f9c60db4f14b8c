/*
 * Drives the interface as a player would: a test builds a scene from XML, simulates touches, keys
 * or typed text, lets frames run and compares the outcome. Handlers that a control names in its
 * XML end in a Clerk on an object above it, which appends to one static list. Listeners added in
 * C++ append to the same list, so its order also shows who was notified first. Take() hands over
 * that list and empties it, so a check sees only what was noted since the Take() before it. Within
 * a test, steps build on each other: focus, text and switches carry over to the next lines.
 */
#include "engine/device/Input.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Display.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextLinks.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Touch.h"
#include "tests/kit/UiTest.h"

using namespace engine;
using kit::UiTest;

namespace {

struct Clerk : Component {
    // Static, because the XML creates the Clerk and tests hold no pointer to it. The notes also
    // outlive the scene, so they can still be read after Scenes::ReplaceAll.
    inline static std::vector<std::string> notes;
    void Note(std::string what) { notes.push_back(what); }
    // Needs a selected object, as the pointer is not checked. A button fulfils this: its object is
    // already selected when its press handler runs.
    void NoteSelected() { notes.push_back(Touch::Selected()->name); }
};
// Scenes refer to Note and NoteSelected by name, so a new handler must be added to this list
// before XML can use it.
BOOST_DESCRIBE_STRUCT(Clerk, (Component), (Note, NoteSelected))
DESCRIBE_COMPONENT(Clerk);

class Controls : public UiTest {
protected:
    // GoogleTest makes a new fixture for each test, but the static list stays. Without this, notes
    // that one test left unread would appear in the next.
    Controls() { Clerk::notes.clear(); }
    std::vector<std::string> Take() { return std::exchange(Clerk::notes, {}); }
};

using Notes = std::vector<std::string>;

}  // namespace

TEST_F(Controls, ObjectHasItsLandscapePositionAsSoonAsItIsShown) {
    Display::Open(Screen::Headless(1920, 1080));
    auto& canvas =
        Build("<object><Canvas/><object name='Word' active='false'><Landscape at='440 90'/></object></object>");
    RunFrame();
    SceneObject& word = *canvas.Find("Word");
    // No frame runs between this and the checks, so the activation itself must apply the landscape
    // position. The frame above ran while the word was still hidden and cannot have shown it in
    // the right place.
    word.SetActive(true);
    EXPECT_NEAR(word.Position().x, 440, 0.001);
    EXPECT_NEAR(word.Position().y, 90, 0.001);
}

TEST_F(Controls, ObjectCanHaveAPositionForEachShapeOfTheScreen) {
    auto& canvas = Build(R"xml(
        <object><Canvas/>
          <object name="Tools" at="0 9" scale="0.5"><Landscape at="440 90" scale="2"/><Tall at="0 -300"/></object>
        </object>)xml");
    struct Case {
        int width, height;
        Vec2 place;
        float scale;
    };
    // Tall gives no scale, so the object's own 0.5 applies there. The upright screen matches
    // neither element and gets the object's own position and scale.
    const Case upright{1080, 1920, {0, 9}, 0.5f}, wide{1920, 1080, {440, 90}, 2}, tall{1080, 2400, {0, -300}, 0.5f};
    // The order matters: going from wide to tall must undo the scale of 2, and upright comes after
    // both wide and tall, so the object's own values must survive being replaced.
    for (const Case& one : {wide, tall, wide, upright, tall, upright}) {
        SCOPED_TRACE(testing::Message() << one.width << " x " << one.height);
        Display::Open(Screen::Headless(one.width, one.height));
        RunFrames(2);
        EXPECT_EQ(canvas.Find("Tools")->Position(), one.place);
        EXPECT_EQ(canvas.Find("Tools")->Scale().x, one.scale);
    }
}

TEST_F(Controls, CanvasCoversTheCamerasViewOnEveryScreen) {
    struct Case {
        int width, height;
        float match;
        Vec2 size;
    };
    // The canvas is designed for 1080 x 1920. Match 0 keeps the width: 1080 * 1080 / 1920 = 607.5
    // high. Match 1 keeps the height: 1920 * 1080 / 2400 = 864 wide. Match -1 keeps the side that
    // leaves the other no smaller than designed: a wide screen keeps 1920 and becomes 1920 * 1920
    // / 1080 = 3413.3 wide, a tall one keeps 1080 and becomes 2400 high.
    const Case cases[] = {
        {720, 1280, -1, {1080, 1920}},   {1080, 2400, -1, {1080, 2400}}, {1920, 1080, -1, {3413.333f, 1920}},
        {1920, 1080, 0, {1080, 607.5f}}, {1080, 2400, 1, {864, 1920}},
    };
    auto& canvas = Build("<object><Canvas/><object name='Corner' anchor='top right'/></object>");
    Camera* camera = Camera::Main();
    // Away from the origin and with a half height of its own, so that the corner below can only
    // match if the canvas really follows the camera.
    camera->Object().SetPosition({3, 4});
    camera->halfHeight = 7;
    for (const Case& one : cases) {
        SCOPED_TRACE(testing::Message() << one.width << " x " << one.height << ", match " << one.match);
        Display::Open(Screen::Headless(one.width, one.height));
        canvas.Get<Canvas>()->match = one.match;
        RunFrame();
        EXPECT_NEAR(canvas.LocalRect().size.x, one.size.x, 0.1f);
        EXPECT_NEAR(canvas.LocalRect().size.y, one.size.y, 0.1f);
        // The corner has no offset from its anchor, so it marks the corner of the canvas in world
        // units. LocalRect is in canvas units; together they check the scale as well.
        const Vec2 corner = canvas.Find("Corner")->WorldPosition();
        EXPECT_NEAR(corner.x, camera->View().Right(), 1e-3f);
        EXPECT_NEAR(corner.y, camera->View().Top(), 1e-3f);
    }
}

TEST_F(Controls, ButtonNotifiesSceneAndListenersWhenReleased) {
    auto& root = Build(R"xml(
        <object><Canvas/><Clerk/>
          <object name="Play" size="400 140"><Button press="NoteSelected"/></object>
        </object>)xml");
    SceneObject& play = *root.Find("Play");
    Button& button = *play.Get<Button>();
    button.pressed.Add([this] { Clerk::notes.push_back("heard"); });

    Tap(play);
    // The handler from the XML runs before the listeners that were added in code.
    EXPECT_EQ(Take(), (Notes{"Play", "heard"}));
    Run(1);
    // Compared exactly: after a second the button must be back at full size, not just close to it.
    EXPECT_EQ(play.Scale(), (Vec2{1, 1}));

    const Vec2 point = OnScreen(play);
    // Pressed without a release, so that the button has time to reach its squeezed size.
    Input::Press(point);
    Run(0.3);
    EXPECT_NEAR(play.Scale().x, button.squeeze, 0.01f);
    Input::Release(point + Vec2{0, 300});
    RunFrame();
    EXPECT_EQ(Take(), Notes{}) << "released outside the button";

    button.interactable = false;
    Tap(play);
    EXPECT_EQ(Take(), Notes{});
}

TEST_F(Controls, TogglesReportOnlyRealChangesAndOneOfAGroupStaysOn) {
    auto& root = Build(R"xml(
        <object><Canvas/><Clerk/><ToggleGroup/>
          <object name="A" at="-300 0" size="200 200"><Toggle isOn="true" group=".." change="Note" mark="Mark"/>
            <object name="Mark"/>
          </object>
          <object name="B" at="300 0" size="200 200"><Toggle group=".." change="Note" offMark="Mark"/>
            <object name="Mark"/>
          </object>
        </object>)xml");
    SceneObject& a = *root.Find("A");
    SceneObject& b = *root.Find("B");
    // Only B has a listener, and it is called after B's own change handler. This makes the order
    // of the notes below unambiguous.
    b.Get<Toggle>()->changed.Add([](bool on) { Clerk::notes.push_back(on ? "B on" : "B off"); });
    Tap(a);
    EXPECT_EQ(Take(), Notes{}) << "the last one of a group stays on";
    Tap(b);
    // The old choice is switched off and reported first ("false" from A), then B reports "true" to
    // the scene and "B on" to its listener.
    EXPECT_EQ(Take(), (Notes{"false", "true", "B on"}));
    // A's mark shows while A is on, B's offMark while B is off. Now that A is off and B is on,
    // both must be hidden.
    EXPECT_FALSE(a.Find("Mark")->IsActive() || b.Find("Mark")->IsActive());
    EXPECT_EQ(root.Get<ToggleGroup>()->Chosen(), b.Get<Toggle>());
    // B is on already, so setting it again changes nothing and must not be reported.
    b.Get<Toggle>()->SetOn(true);
    EXPECT_EQ(Take(), Notes{});
    // Hiding B leaves it switched on. A can then only become the single choice if the group also
    // switches off members that are not active.
    b.SetActive(false);
    a.Get<Toggle>()->SetOn(true);
    EXPECT_EQ(Take(), (Notes{"false", "B off", "true"})) << "hidden members count too";
}

TEST_F(Controls, SliderKeepsItsValueInRangeAndFollowsTheFinger) {
    auto& root = Build(R"xml(
        <object><Canvas/><Clerk/>
          <object name="Slider" size="400 100"><Slider min="10" max="20" value="50" bar="Bar" change="Note"/>
            <object name="Bar" rect="stretch"><Image/></object>
          </object>
        </object>)xml");
    SceneObject& object = *root.Find("Slider");
    Slider& slider = *object.Get<Slider>();
    // The XML asks for 50, which is cut to the maximum of 20 when the slider is loaded.
    EXPECT_EQ(slider.Value(), 20);
    slider.SetRange(0, 4);
    // Drops any note caused by the new range, so that the first note checked below comes from the
    // finger.
    Take();
    const Vec2 middle = OnScreen(object);
    Drag(middle, middle + Vec2{-400, 0});
    EXPECT_EQ(slider.Value(), 0);
    // Touching the middle of the range 0 to 4 sets the value to 2 at once, before the finger
    // moves. The drag then runs to the left end, where the value stays at 0.
    EXPECT_EQ(Take().front(), "2");
    slider.SetValue(1);
    // The bar shows the share of the range, (1 - 0) / (4 - 0) = 0.25, without waiting for a frame.
    EXPECT_EQ(object.Find("Bar")->Get<Image>()->fill, 0.25f);

    slider.interactable = false;
    // Touch::At takes a point in the world, whereas Input takes the point on the screen that
    // OnScreen returns.
    EXPECT_FALSE(Touch::At(object.WorldPosition()) == &object)
        << "a slider that only shows a value lets touches through";
}

TEST_F(Controls, InputFieldTakesWholeLettersUntilThePlayerLeavesIt) {
    auto& root = Build(R"xml(
        <object><Canvas/><Clerk/>
          <object name="Name" size="600 100"><InputField label="Text" hint="Hint" limit="4" end="Note"/>
            <object name="Text" rect="stretch"><Label/></object>
            <object name="Hint" rect="stretch"><Label text="Your name"/></object>
          </object>
        </object>)xml");
    SceneObject& object = *root.Find("Name");
    InputField& field = *object.Get<InputField>();
    // The field has no focus yet, so this text must be lost. If it were kept, it would show up in
    // the label below.
    Input::Type("nobody listens");
    RunFrame();
    Tap(object);
    Input::Type("<i>Zoë");
    RunFrame();
    // The limit counts letters, and the characters of a tag count too: of the six typed, four fit.
    // They stay in the label's text as they were typed.
    EXPECT_EQ(object.Find("Text")->Get<Label>()->text, "<i>Z");
    EXPECT_FALSE(object.Find("Hint")->IsActive());
    field.SetText("Zoë");
    // The ë takes two bytes in UTF-8. Erasing a single byte would leave a broken character behind
    // "Zo".
    Input::PressKey(Key::Erase);
    RunFrame();
    EXPECT_EQ(field.Text(), "Zo");
    // The end handler waits until the field is left. Neither typing nor SetText calls it.
    EXPECT_EQ(Take(), Notes{});
    // The line break becomes a space. "Zo ë" then has exactly the four letters allowed, although
    // it is five bytes long.
    Input::Type("\në");
    RunFrame();
    EXPECT_EQ(field.Text(), "Zo ë") << "pasted text may have several lines";
    Tap(OnScreen(object) + Vec2{0, 300});
    EXPECT_EQ(Take(), Notes{"Zo ë"});
    EXPECT_FALSE(field.IsFocused());

    field.SetText("From elsewhere");
    Tap(object);
    // The text has 14 letters, far above the limit of 4, so the typed letter is refused and the
    // rest stays as it is.
    Input::Type("!");
    RunFrame();
    field.Leave();
    EXPECT_EQ(Take(), Notes{"From elsewhere"}) << "a text that is set by code is not shortened";
    // Makes room for the two letters typed in the loop: "Zo" grows to "Zoe" and then to "Zoee",
    // which just reaches the limit.
    field.SetText("Zo");

    // The plus turns each lambda into a plain function pointer. Without it the two would have
    // different types and could not share one list.
    for (const auto& leave : {+[] { World::SendPaused(true); }, +[] { World::SendQuit(); }}) {
        Tap(object);
        Input::Type("e");
        RunFrame();
        leave();
        EXPECT_EQ(Take().size(), 1u) << "the app is left while the player is typing";
    }

    Tap(object);
    // Unlike a pause or a quit, losing the scene during typing must not report the text. The
    // references to its objects must not be used from here on.
    Scenes::ReplaceAll("none");
    RunFrame();
    EXPECT_EQ(Take(), Notes{}) << "the game restarts, perhaps for another player";
    EXPECT_FALSE(Input::TextInputRect());
}

TEST_F(Controls, TypingReplacesSelectedText) {
    auto& root = Build(R"xml(
        <object><Canvas/>
          <object name="Name" size="600 100"><InputField label="Text" limit="9"/>
            <object name="Text" rect="stretch"><Label/></object>
          </object>
        </object>)xml");
    InputField& field = *root.Find("Name")->Get<InputField>();
    // Lets go of the key before any time passes, so this counts as one short press and not as a
    // key held down.
    const auto press = [this](Key key) {
        Input::PressKey(key);
        Input::ReleaseKey(key);
        Run(0.1);
    };
    const auto type = [this](const char* text) {
        Input::Type(text);
        RunFrame();
    };
    field.SetText("Guest12");
    Tap(*root.Find("Name"));
    press(Key::SelectAll);
    type("Zoe");
    // Typing has ended the selection, so this letter is added to "Zoe" instead of replacing it.
    type("!");
    EXPECT_EQ(field.Text(), "Zoe!");
    press(Key::SelectAll);
    Tap(*root.Find("Name"));
    type("!");
    EXPECT_EQ(field.Text(), "Zoe!!") << "a tap ends the selection";
    // Unlike SetText, this leaves the text selected through the tap that follows, so the player
    // can type over it right away.
    field.Suggest("Guest12");
    Tap(*root.Find("Name"));
    type("Mira");
    EXPECT_EQ(field.Text(), "Mira") << "the first tap must keep the suggested name selected";
    press(Key::SelectAll);
    press(Key::Erase);
    EXPECT_EQ(field.Text(), "");
}

TEST_F(Controls, InputFieldSupportsTheUsualKeys) {
    auto& root = Build(R"xml(
        <object><Canvas/><Clerk/>
          <object name="Name" size="600 100"><InputField label="Text" limit="9" enter="../Okay"/>
            <object name="Text" rect="stretch"><Label/></object>
          </object>
          <object name="Okay" size="100 100" at="0 -300"><Button press="Note(okay)"/></object>
        </object>)xml");
    InputField& field = *root.Find("Name")->Get<InputField>();
    // Each key is released before the frames run, so two Left keys in a row are two separate
    // steps. A modifier such as Shift must be held by the caller around this call.
    const auto press = [this](std::initializer_list<Key> keys) {
        for (const Key key : keys) {
            Input::PressKey(key);
            Input::ReleaseKey(key);
            RunFrames(2);
        }
    };
    const auto type = [this](const char* text) {
        Input::Type(text);
        RunFrame();
    };
    Tap(*root.Find("Name"));
    EXPECT_TRUE(Input::TextInputRect());
    type("Zoë");
    // From the end, two steps left put the caret behind the Z, where "12" goes in.
    press({Key::Left, Key::Left});
    type("12");
    EXPECT_EQ(field.Text(), "Z12oë");
    // Delete takes the o behind the caret: "Z12ë". Home and A give "AZ12ë", End and Erase remove
    // the ë, and the e completes "AZ12e".
    press({Key::Delete, Key::Home});
    type("A");
    press({Key::End, Key::Erase});
    type("e");
    EXPECT_EQ(field.Text(), "AZ12e");

    // Shift stays down during both steps, which selects "2e" for the cut.
    Input::PressKey(Key::Shift);
    press({Key::Left, Key::Left});
    Input::ReleaseKey(Key::Shift);
    press({Key::Cut});
    EXPECT_EQ(field.Text(), "AZ1");
    // Three letters are there and the limit is 9, so only the first six of these nine digits fit.
    type("234567890");
    EXPECT_EQ(field.Text(), "AZ1234567") << "not longer than the limit";

    press({Key::SelectAll, Key::Erase});
    type("שלום");
    // Home goes to the start of the text, its right edge in Hebrew. One step left then passes the
    // first letter, so the 1 lands between the first and the second.
    press({Key::Home, Key::Left});
    type("1");
    EXPECT_EQ(field.Text(), "ש1לום") << "in Hebrew, the left arrow moves forwards";
    field.SetText("AZ1234567");

    press({Key::Home});
    // Text that is still being composed appears in the label at the caret, but is not yet part of
    // the field. It may be shown even though the nine letters already fill the limit.
    Input::Compose("に");
    RunFrame();
    EXPECT_EQ(root.Find("Name/Text")->Get<Label>()->text, "にAZ1234567");
    EXPECT_EQ(field.Text(), "AZ1234567");
    Input::Compose("");
    press({Key::Enter});
    EXPECT_FALSE(field.IsFocused());
    EXPECT_FALSE(Input::TextInputRect());
    // Enter leaves the field and presses the button that its enter path names, seen from the
    // field's object. The field has no end handler, so the button's note is the only one.
    EXPECT_EQ(Take(), Notes{"okay"});
}

TEST_F(Controls, LinksInTextReactToTaps) {
    auto& root = Build(R"xml(
        <object><Canvas/>
          <object name="Text" size="800 100"><Label text="&lt;link=a>aaaaaa&lt;/link> &lt;link=b>bbbbbb&lt;/link>"/><TextLinks/></object>
        </object>)xml");
    SceneObject& object = *root.Find("Text");
    object.Get<TextLinks>()->tapped.Add(
        [](const std::string& id, int index) { Clerk::notes.push_back(id + std::to_string(index)); });
    // The middle of the text is the gap between the two words. To the right lies link b with index
    // 1, to the left link a with index 0. The last tap is beside the words but still on the
    // object, and must report nothing.
    Tap(OnScreen(object) + Vec2{40, 0});
    Tap(OnScreen(object) - Vec2{40, 0});
    Tap(OnScreen(object) - Vec2{250, 0});
    EXPECT_EQ(Take(), (Notes{"b1", "a0"}));
}

TEST_F(Controls, TopmostControlGetsTheTap) {
    auto& root = Build(R"xml(
        <object><Clerk/>
          <object name="Low"><Canvas/>
            <object name="Button" size="400 400"><Button press="Note(low)"/></object>
            <object name="Cover" rect="stretch"><Image catchesTouches="false"/></object>
          </object>
          <object name="High"><Canvas order="1"/><CanvasGroup/>
            <object name="Layer" rect="stretch"><Image/></object>
            <object name="Button" size="400 400"><Button press="Note(high)"/></object>
          </object>
        </object>)xml");
    SceneObject& high = *root.Find("High");
    SceneObject& button = *root.Find("Low/Button");
    auto& group = *high.Get<CanvasGroup>();
    // Both buttons are in the middle of their canvases, so one tap on the low button's place
    // reaches whichever of them is on top. The cover over the low one lets touches through.
    const auto tapped = [&] {
        Tap(button);
        return Take();
    };
    EXPECT_EQ(tapped(), Notes{"high"});
    group.interactable = false;
    EXPECT_EQ(tapped(), Notes{}) << "a popup that is still opening blocks touches behind it";
    // Now the whole group lets touches through, its full-screen layer included, so the low button
    // gets the tap.
    group.blocksTouches = false;
    EXPECT_EQ(tapped(), Notes{"low"});
    group.blocksTouches = group.interactable = true;
    // Moves the high canvas below the low one, whose order was not set.
    high.Get<Canvas>()->order = -1;
    EXPECT_EQ(tapped(), Notes{"low"});
    // A canvas that catches no touches is passed over with all its controls, so the tap falls to
    // the high canvas, although that is now the lower one.
    root.Find("Low")->Get<Canvas>()->catchesTouches = false;
    EXPECT_EQ(tapped(), Notes{"high"});
    high.SetActive(false);
    EXPECT_EQ(tapped(), Notes{});
    EXPECT_FALSE(Touch::IsOnInterface());
}

TEST_F(Controls, VisibleElementsAreListedTopmostFirst) {
    Build(R"xml(
        <object name="Home"><Canvas/>
          <object name="Play" at="0 -500" size="400 140"><Button/>
            <object name="Text" rect="stretch"><Label text="Play &lt;i>now&lt;/i>"/></object>
          </object>
          <object name="Hidden" size="400 140" active="false"><Label text="secret"/></object>
          <object name="Gone" size="400 140"><CanvasGroup alpha="0"/><Label text="faded"/></object>
          <object name="Covered" at="0 500" size="400 140"><Button/><Label text="Sell"/></object>
          <object name="Panel" at="0 500" size="800 400"><Image/>
            <object name="Title" size="600 100"><Label text="Level 7"/></object>
          </object>
        </object>)xml");
    std::string seen;
    for (const VisibleElement& one : FindVisibleElements())
        seen += one.path + ": " + one.text + (one.isControl ? " *\n" : one.outOfReach ? " (covered)\n" : "\n");
    // Later siblings are on top, so the order is the reverse of the XML. A button's text may come
    // from a label below it, with its tags removed, and is listed under the button's path. The
    // panel covers "Sell", which therefore no longer counts as a control. Inactive elements and
    // those with alpha 0 are left out.
    EXPECT_EQ(seen, "Home/Panel/Title: Level 7\nHome/Covered: Sell (covered)\nHome/Play: Play now *\n");
}

TEST(Names, MatchPathsEvenIfPartsAreLeftOut) {
    constexpr const char* path = "Canvas/Popups/Goals/Frame/Play";
    // The parts of a name must appear in the path in the same order, with gaps allowed. The last
    // part must be the object itself, unless a slash follows: "Goals/" stands for anything below
    // Goals.
    for (const char* name : {"Play", "Goals/Play", "Popups/Frame/Play", "Goals/", "Canvas/Popups/", path})
        EXPECT_TRUE(IsNamed(path, name)) << name;
    // Parts must be whole ("Pl"), in order ("Frame/Goals/Play") and all present ("Home/Play").
    // "Play/" fails because nothing is below Play, and "Play/Play" because one part of the path
    // cannot count twice.
    for (const char* name : {"Pl", "Frame", "Frame/Goals/Play", "Home/Play", "Play/", "Play/Play", "Home/Goals/Play"})
        EXPECT_FALSE(IsNamed(path, name)) << name;
}
