/*
 * Checks where layouts, size fitters, scroll views and recycling lists put their objects. Scenes
 * are built from XML, then moved by simulated drags and wheel turns or by direct calls, and the
 * resulting rectangles are compared. In the scrolling tests the content hangs from the top of its
 * list, so its y position is the distance scrolled: 0 at the top, and the content's height minus
 * the list's height at the end. Going past an end is corrected over time, so those checks first
 * let the scene run for a second or two.
 */
#include "engine/device/Input.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RecyclingList.h"
#include "engine/ui/ScrollView.h"
#include "tests/kit/UiTest.h"

using namespace engine;
using kit::UiTest;

namespace {

class Lists : public UiTest {
protected:
    // Returns "x y width height" of each visible child, from the upper left corner of the parent.
    static std::string Places(const SceneObject& parent) {
        std::string places;
        const Rect around = parent.LocalRect();
        for (const auto& child : parent.Children()) {
            if (!child->IsActive()) continue;
            const Rect rect = child->LocalRect();
            // Goes through world space to express the child's upper left corner in the parent's
            // coordinates. There y points up, so the next line subtracts it from the parent's top
            // to count downwards.
            const Vec2 at = parent.ToLocal(child->ToWorld({rect.position.x, rect.Top()}));
            places += fmt::format("{:.0f} {:.0f} {:.0f} {:.0f}, ", at.x - around.position.x, around.Top() - at.y,
                                  rect.size.x, rect.size.y);
        }
        return places;
    }
};

}  // namespace

TEST_F(Lists, LayoutsArrangeVisibleChildren) {
    struct Case {
        const char* layout;
        const char* places;
    };
    // In a group of 300 x 400, the first column starts at the padding, 5, and goes on at 5 + 50 +
    // 10 = 65 and 65 + 100 + 10 = 175, each child centred. The second is 200 high and sits at the
    // bottom, from 400 - 200 = 200. In the first grid two cells need 120 + 10 + 120 = 250, and a
    // third would not fit, so it starts a row at 80 + 20 = 100. Three columns of 90 leave 30, half
    // of it on the left.
    const Case cases[] = {
        {"<VerticalLayout spacing='10' padding='5'/>", "100 5 100 50, 50 65 200 100, 125 175 50 50, "},
        {"<VerticalLayout align='1 0' stretch='true'/>", "0 200 300 50, 0 250 300 100, 0 350 300 50, "},
        {"<HorizontalLayout align='0 0.5'/>", "0 175 100 50, 100 150 200 100, 300 175 50 50, "},
        {"<GridLayout cell='120 80' spacing='10 20' align='0 1'/>", "0 0 120 80, 130 0 120 80, 0 100 120 80, "},
        {"<GridLayout cell='90 80' columns='3'/>", "15 0 90 80, 105 0 90 80, 195 0 90 80, "},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.layout);
        // The inactive child must take neither a place nor any spacing. In the grids, the cell
        // replaces the children's own sizes.
        auto& root = Build(fmt::format(R"xml(
            <object><Canvas/>
              <object name="Group" size="300 400">{}
                <object size="100 50"/><object size="200 100"/><object active="false"/><object size="50 50"/>
              </object>
            </object>)xml",
                                       one.layout));
        EXPECT_EQ(Places(*root.Find("Group")), one.places);
        // The cases share one test, so the scene of one must be gone before the next is built.
        root.Destroy();
    }
}

TEST_F(Lists, FittersFollowTheirContentUntilTheyAreDisabled) {
    auto& root = Build(R"xml(
        <object><Canvas/>
          <object name="Outer" size="500 10"><VerticalLayout/><SizeFitter/>
            <object name="Inner" size="10 10"><HorizontalLayout spacing="10"/><SizeFitter width="true"/>
              <object name="A" size="100 50"/><object name="B" size="100 70"/>
            </object>
            <object name="C" size="100 30"/>
          </object>
        </object>)xml");
    SceneObject& outer = *root.Find("Outer");
    SceneObject& inner = *outer.Find("Inner");
    // Width 100 + 10 + 100 = 210, height that of the taller child, 70. The outer height is 70 + 30
    // = 100, which is only right if the inner object is fitted first. Its width stays at 500,
    // because its fitter does not ask for the width.
    EXPECT_EQ(inner.LocalRect().size, (Vec2{210, 70}));
    EXPECT_EQ(outer.LocalRect().size, (Vec2{500, 100}));

    inner.Get<HorizontalLayout>()->SetEnabled(false);
    // The fitter must be off too: if the inner object shrank without A, B could move along with
    // it.
    inner.Get<SizeFitter>()->SetEnabled(false);
    const Vec2 before = inner.Find("B")->WorldPosition();
    inner.Find("A")->SetParent(&root);
    RunFrame();
    EXPECT_EQ(inner.Find("B")->WorldPosition(), before);
    // A returns as the last child, so the layout now puts B first. The fitter is still off, and
    // the size of 210 x 70 from before fits both.
    root.Find("A")->SetParent(&inner);
    inner.Get<HorizontalLayout>()->SetEnabled(true);
    RunFrame();
    EXPECT_EQ(Places(inner), "0 0 100 70, 110 0 100 50, ");
}

TEST_F(Lists, ListFollowsTheFingerAndStopsAtItsEnds) {
    auto& root = Build(R"xml(
        <object><Canvas/>
          <object name="List" size="600 800"><Mask/><ScrollView content="Content"/>
            <object name="Content" anchor="top" pivot="0.5 1" size="600 3000">
              <object name="Row" anchor="top" at="0 -300" size="600 200"><Button/></object>
            </object>
          </object>
        </object>)xml");
    SceneObject& list = *root.Find("List");
    SceneObject& content = *list.Find("Content");
    ScrollView& view = *list.Get<ScrollView>();
    int taps = 0;
    content.Find("Row")->Get<Button>()->pressed.Add([&] { ++taps; });
    // Kept as a fixed point on the screen. Later drags start here even when the row has scrolled
    // away, as any point in the list will do.
    const Vec2 row = OnScreen(*content.Find("Row"));
    const auto scrolled = [&] { return content.GetRect().at.y; };

    // Runs from 1 at the top to 0 at the end, opposite to the distance scrolled.
    EXPECT_EQ(view.Position().y, 1);
    Tap(row);
    EXPECT_EQ(taps, 1);
    Drag(row, row + Vec2{0, 200});
    EXPECT_EQ(taps, 1) << "a drag is not a tap";
    EXPECT_GT(scrolled(), 150);
    const float released = scrolled();
    Run(3);
    EXPECT_GT(scrolled(), released) << "the list keeps moving when it is released";
    // The end is at 3000 - 800 = 2200. The list must lose its speed before it gets there.
    EXPECT_LT(scrolled(), 2200);

    view.SetVerticalPosition(0);
    EXPECT_FLOAT_EQ(scrolled(), 2200);
    Drag(row, row + Vec2{0, 300});
    // A finger can pull the content past its end. After the release it returns to 2200.
    EXPECT_GT(scrolled(), 2200);
    Run(2);
    EXPECT_NEAR(scrolled(), 2200, 0.01f);
    EXPECT_FLOAT_EQ(view.Position().y, 0);

    // Keeps anchor and pivot at the top, but makes the content 300 high and scrolls it by 100. In
    // a list 800 high the end would be at 300 - 800 = -500, so the top has to win.
    content.SetRect({{0.5f, 1}, {0.5f, 1}, {0.5f, 1}, {0, 100}, {600, 300}});
    Run(2);
    EXPECT_NEAR(scrolled(), 0, 0.01f) << "a short list stays at the top";
}

TEST_F(Lists, WheelScrollsTheListUnderThePointerUpToItsEnds) {
    auto& root = Build(R"xml(
        <object><Canvas/>
          <object name="List" size="600 800"><Mask/><ScrollView content="Content"/>
            <object name="Content" anchor="top" pivot="0.5 1" size="600 1200">
              <object name="Row" anchor="top" at="0 -300" size="600 200"><Button/></object>
            </object>
          </object>
        </object>)xml");
    const SceneObject& list = *root.Find("List");
    const auto turn = [&](Vec2 at, float notches) {
        // The pointer must be in place before the wheel turns, as its position decides which list
        // scrolls.
        Input::Move(at);
        Input::TurnWheel({0, notches});
        Run(1);
        return list.Find("Content")->GetRect().at.y;
    };
    const Vec2 row = OnScreen(*list.Find("Content/Row"));
    const float one = turn(row, -1);
    EXPECT_GT(one, 50);
    EXPECT_EQ(turn(OnScreen(list) + Vec2{0, 600}, -1), one) << "the pointer is outside the list";
    // One notch moved the list by more than 50, so nine more would go beyond the end at 1200 - 800
    // = 400. The 20 notches back would likewise pass the top.
    EXPECT_NEAR(turn(row, -9), 400, 0.01f);
    EXPECT_NEAR(turn(row, 20), 0, 0.01f);
}

TEST_F(Lists, RecyclingListShowsEveryRowWithFewObjects) {
    auto& root = Build(R"xml(
        <object><Canvas/>
          <object name="List" size="600 500"><ScrollView content="Content"/><RecyclingList spacing="10"/>
            <object name="Content" anchor="top" size="600 0"/>
          </object>
        </object>)xml");
    SceneObject& content = *root.Find("List/Content");
    RecyclingList& list = *root.Find("List")->Get<RecyclingList>();
    int fills = 0;
    std::string prefix = "a";
    list.Begin(
        [](SceneObject* parent) {
            SceneObject& row = SceneObject::Create("", parent);
            row.SetRect({.size = {600, 90}});
            return WeakRef(&row);
        },
        1000,
        [&](SceneObject& row, int index) {
            ++fills;
            // The name tells which index an object shows at the moment, and the prefix when it was
            // last filled.
            row.name = prefix + std::to_string(index);
        });
    const auto seen = [&] {
        std::map<float, std::string> rows;
        const Rect view = content.Parent()->WorldRect();
        // Recycled objects are in no useful order among the children, so they are sorted by
        // height. The key is negative to put the top row first. Only rows whose centre is in view
        // count.
        for (const auto& row : content.Children())
            if (row->IsActive() && view.Contains(row->WorldRect().Center())) rows[-row->WorldPosition().y] = row->name;
        std::string names;
        for (const auto& [y, name] : rows) names += name + " ";
        return names;
    };
    EXPECT_EQ(seen(), "a0 a1 a2 a3 a4 ");
    // Rows repeat every 90 + 10 = 100, so five fill the height of 500. A sixth is needed when the
    // list stops between two rows.
    EXPECT_EQ(content.ChildCount(), 6u);
    fills = 0;
    for (int step = 0; step < 20; ++step) {
        content.SetAnchoredPosition({0, static_cast<float>(step) * 50});
        RunFrame();
    }
    EXPECT_EQ(seen(), "a10 a11 a12 a13 a14 ");
    // At 19 * 50 = 950 the view touches rows 9 to 14. If the six objects began with rows 0 to 5,
    // only the nine rows from 6 to 14 had to be filled on the way.
    EXPECT_LE(fills, 10) << "rows that stay in view are not filled again";

    prefix = "b";
    list.SetCount(13);
    // A new count fills the visible rows again, hence the new prefix on rows that were already
    // shown. The list is still at 950, where only rows 10 to 12 are left.
    EXPECT_EQ(seen(), "b10 b11 b12 ");
    Run(2);
    // 13 rows are 13 * 100 - 10 = 1290 high, so the end is at 1290 - 500 = 790. Once the list has
    // moved back there, row 8 is the first with its centre in view.
    EXPECT_EQ(seen(), "b8 b9 b10 b11 b12 ");
    list.SetCount(0);
    EXPECT_EQ(seen(), "");
    // The objects stay as children, out of sight, even when there are no rows to show.
    EXPECT_GT(content.ChildCount(), 0u);
}
