/*
 * Moves objects by tweens, clips, animators, skeletons and particles, and checks where they are
 * after a given time and which callbacks have run. The tests set the clock forward themselves, by
 * single frames or by seconds, so results don't depend on the speed of the machine. Clips and
 * objects are built from markup in the test or from the game's content. The fixture's object
 * carries a listener that notes the calls clips make, and a test can hook into such a call to
 * stop, hide or destroy things in the middle of an update.
 */
#include <cmath>
#include <filesystem>

#include "engine/core/Content.h"
#include "engine/core/Random.h"
#include "engine/core/ScopedPause.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Display.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Animator.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Curve.h"
#include "engine/motion/Flights.h"
#include "engine/motion/Particles.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"
#include "tests/kit/WorldTest.h"

using namespace engine;

namespace {

// Stands for a game component that clips and tweens act on. Its description below lets markup
// reach it by name: "Hear(end)" calls Hear with "end", and "Listener.text" sets the text.
struct Listener : Component {
    Color color;
    float fill = 0;
    std::string text;
    std::vector<std::string> heard;
    // Runs inside the call of a clip or animator, so a test can change the object while its player
    // is still at work.
    std::function<void(const std::string&)> then;

    // The call is noted before the hook runs, and no member is used after it, as the hook may
    // destroy the object.
    void Hear(std::string what) {
        heard.push_back(what);
        if (then) then(what);
    }
    // The popup's states call this and FadeOut by name, so renaming either breaks the popup test.
    void OpenPopupEventComplete() { Hear("open"); }
    void FadeOut() { Hear("closed"); }
};
BOOST_DESCRIBE_STRUCT(Listener, (Component), (color, fill, text, Hear, OpenPopupEventComplete, FadeOut))
DESCRIBE_COMPONENT(Listener);

using Heard = std::vector<std::string>;

class Motion : public kit::WorldTest {
protected:
    SceneObject& object = SceneObject::Create("moved");
    Listener& listener = object.Add<Listener>();

    ClipPlayer& AddPlayer() {
        auto& player = object.Add<ClipPlayer>();
        player.unscaled = true;
        return player;
    }
    AnimationClip Parse(const char* text) { return AnimationClip::Read(ParseMarkup(text, "clip")); }
};

}  // namespace

TEST(Curves, PassThroughTheirKeysWithoutOvershooting) {
    // The steep fall followed by a small rise is where a smooth curve would swing below its lowest
    // key.
    const Curve curve{{0, 15}, {0.7f, -0.2f}, {0.8f, 0}};
    EXPECT_EQ(curve.At(-1), 15);
    EXPECT_EQ(curve.At(0.7f), -0.2f);
    EXPECT_EQ(curve.At(0.8f), 0);
    EXPECT_EQ(curve.At(5), 0);
    for (float time = 0; time < 1; time += 0.01f) {
        EXPECT_GE(curve.At(time), -0.2f - 1e-5f) << time;
        EXPECT_LE(curve.At(time), 15) << time;
    }
    EXPECT_EQ(Curve().At(1), 0);
    // Of two keys at the same time, the later one counts from that time on.
    EXPECT_EQ((Curve{{1, 3}, {1, 4}}).At(1), 4);
}

TEST(Curves, RepeatWithoutAKink) {
    // The two curves need different ends. A straight start of the pulse would give 1.002 after one
    // step, twenty times the tolerance, so it must be flat there. The turn must keep its slope:
    // with flat ends it would be at 56 degrees after a quarter, not 90.
    const Curve pulse{{0, 1}, {0.5f, 2}, {1, 1}}, turn{{0, 0}, {1, 360}};
    constexpr float step = 0.001f;
    EXPECT_NEAR(pulse.At(step, true), 1, 1e-4);
    EXPECT_NEAR(pulse.At(1 - step, true), 1, 1e-4);
    EXPECT_NEAR(turn.At(0.25f, true), 90, 1e-3);
}

TEST(Curves, EveryEaseGoesFromZeroToOneWithoutJumps) {
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<Ease>>([](auto ease) {
        // The lambda runs once per enumerator, so this return skips a single ease and not the
        // whole test.
        if (ease.value == Ease::Hold) return;
        float last = 0;
        for (int step = 1; step <= 1000; ++step) {
            const float now = Eased(ease.value, static_cast<float>(step) / 1000);
            // An even course changes by 0.001 per step. The limit leaves room for eases thirty
            // times as steep, but not for a jump.
            EXPECT_NEAR(now, last, 0.03) << ease.name << step;
            last = now;
        }
        // Exactly 1, without a tolerance, because a tween must end on its target and not close to
        // it.
        EXPECT_EQ(last, 1) << ease.name;
    });
}

TEST_F(Motion, TweensArriveExactlyAndEndOnce) {
    SceneObject& parent = SceneObject::Create("parent");
    parent.SetPosition({5, 5});
    object.SetParent(&parent, false);
    int ends = 0;
    const auto end = [&] { ++ends; };
    Tween::MoveWorld(object, {0.1f, 0.7f}, 0.3f, {.ease = Ease::OutBack, .delay = 0.1f, .end = end});
    Tween::Scale(object, {0, 3}, 0.2f, {.end = end});
    // Turns are relative and run side by side: -100 and 10 end at -90, although they take
    // different times.
    Tween::Turn(object, -100, 0.2f);
    Tween::Turn(object, 10, 0.3f);
    Tween::Tint(object, {0, 1, 0, 1}, 0.2f);
    // The fade reaches the listener on the child. It sets the alpha while the tint sets the other
    // channels, so the color ends as 0, 1, 0 with alpha 0.25.
    Tween::Fade(parent, 0.25f, 0.3f);  // has nothing visible itself
    const Vec2 before = object.Position();
    // This is just short of the move's delay of 0.1, while the scaling has no delay and has begun.
    Run(0.09);
    EXPECT_EQ(object.Position(), before);
    EXPECT_NE(object.Scale(), (Vec2{1, 1}));

    {
        // During the pause only the unscaled tween goes on, so it accounts for the single end
        // counted here. The move and the scaling keep the rest of their time for later.
        const ScopedPause pause;
        float value = 0;
        Tween::Value(listener, 2, 7, 0.2f, [&](float now) { value = now; }, {.unscaled = true, .end = end});
        Run(0.5);
        EXPECT_EQ(value, 7);
        EXPECT_EQ(ends, 1);
    }
    // Hiding an object doesn't hold up its tweens: the move and the scaling still end and bring
    // the count to 3.
    object.SetActive(false);
    Run(0.5);
    EXPECT_EQ(ends, 3);
    EXPECT_EQ(object.Scale(), (Vec2{0, 3}));
    EXPECT_NEAR(object.Rotation(), -90, 1e-3);
    EXPECT_NEAR(Distance(object.WorldPosition(), {0.1f, 0.7f}), 0, 1e-5);
    EXPECT_EQ(listener.color, (Color{0, 1, 0, 0.25f}));
}

TEST_F(Motion, ObjectFollowsAPathAtConstantSpeed) {
    // With an evenly growing curve parameter the speed would fall from 12 at the start to about
    // 10.8 at a quarter, which is more than the 5% allowed below. The path must therefore be
    // measured by its length.
    const CubicPath path{{{0, 0}, {0, 4}, {8, 4}, {8, 0}}};
    Tween::FollowWorld(object, path, 1);
    std::vector<Vec2> places;
    for (int frame = 0; frame < 62; ++frame) {
        RunFrame();
        places.push_back(object.Position());
    }
    EXPECT_EQ(places.back(), (Vec2{8, 0}));
    EXPECT_LT(places[10].x, 1);
    const float step = Distance(places[1], places[2]);
    // The range leaves out the first step and the last ones, where the arrival can cut a step
    // short.
    for (std::size_t at = 2; at < 58; ++at) EXPECT_NEAR(Distance(places[at], places[at + 1]), step, step * 0.05) << at;
}

TEST_F(Motion, DestroyedTargetsEndTheirTweensAndCountAsLanded) {
    int landed = 0, done = 0, stopped = 0;
    std::vector<WeakRef<SceneObject>> coins;
    {
        // This goes out of scope before any coin has landed. The callbacks handed out by Add have
        // to keep the count alive, and done is called when the last of them is settled.
        const Flights flights([&] { ++done; });
        for (int coin = 0; coin < 3; ++coin) {
            coins.emplace_back(&SceneObject::Create("coin"));
            Tween::Move(*coins.back(), {9, 9}, 0.2f * (coin + 1), {.end = flights.Add([&] { ++landed; })});
        }
    }
    Tween::Call(object, 0.1f, [&] { ++stopped; });
    // Stopping drops the call without making it, which is why stopped remains 0.
    Tween::StopAll(object);
    Run(0.3);
    EXPECT_EQ(landed, 1);
    // The coins take 0.2, 0.4 and 0.6 seconds. The third is destroyed on its way: its own callback
    // is never run, but it no longer holds up done, which follows the landing of the second.
    coins[2]->Destroy();
    Run(0.05);
    EXPECT_EQ(done, 0);
    Run(0.3);
    EXPECT_EQ(landed, 2);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(stopped, 0);
    {
        // With no flights to wait for, done is called as soon as the scope ends.
        const Flights none([&] { ++done; });
    }
    EXPECT_EQ(done, 2);
    EXPECT_TRUE(log.Errors().empty());
}

TEST_F(Motion, ClipCallsAreMadeOnceAndInOrderAtAnyFrameRate) {
    // The calls are written out of order on purpose and must be made by time. The move is linear
    // from 1 to 3, so x is 2 at 0.25, when the middle call is due.
    const char* text = R"xml(
        <clip name="calls" length="0.5">
          <move at.x="0: 1, 0.5: 3 Linear" Listener.text="0: one, 0.2: two"/>
          <call at="0.5" name="Hear(end)"/><call at="0" name="Hear(start)"/><call at="0.25" name="Hear(middle)"/>
        </clip>)xml";
    // From many frames per clip to a single frame of 30 seconds that passes over the whole clip
    // and its three calls at once.
    for (const double frame : {0.01, 0.26, 30.0}) {
        listener.heard.clear();
        ClipPlayer& player = AddPlayer();
        player.Add(Parse(text));
        std::vector<float> places;
        listener.then = [&](auto&) { places.push_back(object.Position().x); };
        player.Play("calls");
        // Play applies the values of time 0 at once, so the object isn't seen at its old place for
        // a frame.
        EXPECT_EQ(object.Position().x, 1);
        RunFrame(frame);
        for (int count = 0; count < 60; ++count) RunFrame(frame);
        EXPECT_EQ(listener.heard, (Heard{"start", "middle", "end"})) << frame;
        // Each call finds the object at its position at that time.
        EXPECT_EQ(places, (std::vector<float>{1, 2, 3})) << frame;
        EXPECT_EQ(listener.text, "two");
        EXPECT_FALSE(player.IsPlaying());
        player.Destroy();
    }
}

TEST_F(Motion, LoopingClipCallsOncePerRoundAndStoppedClipsNeverCall) {
    ClipPlayer& player = AddPlayer();
    player.Add(Parse("<clip name='round' loop='true' length='0.1'><call at='0.05' name='Hear(x)'/></clip>"));
    player.Add(Parse("<clip name='first'><call at='0.1' name='Hear(a)'/><call at='0.2' name='Hear(b)'/></clip>"));
    player.Add(Parse("<clip name='second'><call at='0.1' name='Hear(c)'/></clip>"));
    player.Play("round");
    RunFrame();
    // One long frame spans many rounds. The calls are due at 0.05, 0.15 and so on up to 0.95,
    // which makes ten.
    RunFrame(0.96);
    EXPECT_EQ(listener.heard.size(), 10u);
    listener.heard.clear();

    // Both hooks act while the player is busy with its calls: the first replaces the running clip,
    // the second destroys the player's own object.
    listener.then = [&](const std::string& what) {
        if (what == "a") player.Play("second");
        if (what == "c") object.Destroy();
    };
    player.Play("first");
    RunFrame();
    RunFrame(5);
    // The frame also covers the call of b at 0.2, but its clip has been replaced by then. The new
    // clip doesn't use up the rest of this frame, so c has to wait for the next one.
    EXPECT_EQ(listener.heard, Heard{"a"});
    RunFrame(5);
    EXPECT_TRUE(log.Errors().empty());
}

TEST_F(Motion, HiddenClipPlayerMakesItsCallsLater) {
    ClipPlayer& player = AddPlayer();
    player.Add(Parse("<clip name='a'><call at='0.1' name='Hear(a)'/><call at='0.2' name='Hear(b)'/></clip>"));
    // The call of a hides the object, so b, which is due in the same long frame, must wait until
    // the object is shown again.
    listener.then = [&](const std::string& what) { object.SetActive(what != "a"); };
    player.Play("a");
    RunFrame();
    RunFrame(5);
    RunFrame(5);
    EXPECT_EQ(listener.heard, Heard{"a"});
    object.SetActive(true);
    RunFrame(5);
    EXPECT_EQ(listener.heard, (Heard{"a", "b"}));

    listener.then = {};
    player.Play("a");
    object.SetActive(false);
    object.SetActive(true);
    // Hiding and showing must not leave the player registered twice. Time counted double would
    // reach 0.3 here and also make the call of b at 0.2.
    RunFrame(0.15);
    EXPECT_EQ(listener.heard, (Heard{"a", "b", "a"})) << "it must not move twice as fast";
}

TEST_F(Motion, ClipThatHidesItsOwnObjectStillMakesItsLastCall) {
    ClipPlayer& player = AddPlayer();
    // The key that hides the object and the call share the time 0.2. Hiding makes the component
    // below stop the player, and the call must be made all the same.
    player.Add(
        Parse("<clip name='leave'><move active='0: true, 0.2: false' shift='0: 0, 0.2: 1'/>"
              "<call at='0.2' name='Hear(gone)'/></clip>"));
    struct StopsWhenHidden : Component {
        void Disabled() override { Object().Get<ClipPlayer>()->Stop(); }
    };
    object.Add<StopsWhenHidden>();
    player.Play("leave");
    Run(1);
    EXPECT_FALSE(object.IsActive());
    EXPECT_EQ(listener.heard, Heard{"gone"});
}

TEST_F(Motion, PoseIsAddedToOtherMovementsAndFadesWithTheNextClip) {
    object.SetScale({2, 2});
    ClipPlayer& player = object.Add<ClipPlayer>();
    // The pose lies on top of the object's own position: the tween leads to 4, 0 and the shift
    // adds 8 to y in the world. The object's scale of 2 doesn't double the shift.
    player.Add(Parse("<clip name='hop'><move shift='0: 0, 1: 0 8' stretch='0: 1, 1: 0'/></clip>"));
    player.Add(Parse("<clip name='rest'/>"));
    player.Play("hop");
    Tween::Move(object, {4, 0}, 0.5f);
    Run(2);
    EXPECT_EQ(object.Position(), (Vec2{4, 0}));
    EXPECT_EQ(object.WorldPosition(), (Vec2{4, 8}));
    EXPECT_EQ(object.WorldTransform().a, 0);
    player.CrossFade("rest");
    player.CrossFade("rest");  // interrupts the first fade
    // A fade starts from the pose shown at that moment. If the second fade started from the
    // resting clip instead, the object would drop by 8 at once.
    EXPECT_EQ(object.WorldPosition(), (Vec2{4, 8}));
    Run(0.05);
    // About halfway through the fade, hence the wide tolerance around 4.
    EXPECT_NEAR(object.WorldPosition().y, 4, 2);
    Run(0.1);
    EXPECT_EQ(object.GetPose(), Pose{});

    player.Play("hop");
    // Stops in the middle of the clip, to show that Stop removes a half-finished pose too.
    RunFrames(9);
    EXPECT_NE(object.GetPose(), Pose{});
    player.Stop();
    EXPECT_EQ(object.GetPose(), Pose{});
}

TEST_F(Motion, MissingClipsAreLoggedOnceAndEndSoon) {
    ClipPlayer& player = object.Add<ClipPlayer>();
    EXPECT_FALSE(player.Has("nowhere"));
    // A missing clip still has a length and ends, so code that waits for its end doesn't wait
    // forever.
    EXPECT_GT(player.Length("nowhere"), 0);
    for (int count = 0; count < 3; ++count) {
        player.Play("nowhere");
        EXPECT_TRUE(player.IsPlaying("nowhere"));
        Run(0.3);
        EXPECT_FALSE(player.IsPlaying());
    }
    EXPECT_LE(log.Count("nowhere"), 1);

    Animator& animator = object.Add<Animator>();
    EXPECT_FALSE(animator.HasParameter("ClosePopup"));
}

TEST_F(Motion, PopupAnimatorOpensAndClosesWhileTheGameIsPaused) {
    // The animator has to run on unscaled time, or the popup would never open in a paused game.
    const ScopedPause pause;
    SceneObject& popup = BuildObject(ParseMarkup("<object><Listener/><Animator states='popup'/></object>", "popup"));
    Animator& animator = *popup.Get<Animator>();
    Listener& heard = *popup.Get<Listener>();
    heard.then = [&](const std::string& what) {
        if (what == "closed") popup.SetActive(false);
    };
    for (int round = 0; round < 2; ++round) {
        heard.heard.clear();
        // Also holds in the second round: showing the popup again starts it from the opening
        // state, not from where it was closed.
        EXPECT_EQ(animator.CurrentState(), "Open");
        Run(0.25);
        EXPECT_EQ(heard.heard, Heard{"open"});
        EXPECT_EQ(animator.CurrentState(), "Shown");
        EXPECT_EQ(popup.Scale(), (Vec2{1, 1}));
        EXPECT_TRUE(animator.HasParameter("ClosePopup"));
        animator.SetTrigger("ClosePopup");
        // An unknown trigger must not disturb the closing that has just been started.
        animator.SetTrigger("unknown");
        Run(0.5);
        EXPECT_EQ(heard.heard, (Heard{"open", "closed"}));
        popup.SetActive(true);  // a popup may be kept and shown again
    }
}

TEST_F(Motion, TriggersStartTheirStates) {
    SceneObject& piece = BuildObject(ParseMarkup("<object><Animator states='piece'/></object>", "piece"));
    Animator& animator = *piece.Get<Animator>();
    animator.SetTrigger("tip");
    // A trigger that is reset before the next frame has no effect, so the piece goes to "land" and
    // not to "tip".
    animator.ResetTrigger("tip");
    animator.SetTrigger("stop");
    Run(0.1);
    EXPECT_EQ(animator.CurrentState(), "land");
    EXPECT_NE(animator.Object().GetPose(), Pose{});
    animator.SetTrigger("tip");
    RunFrame();
    EXPECT_EQ(animator.CurrentState(), "tip");
    animator.CrossFade("New State");
    Run(0.2);
    EXPECT_EQ(animator.CurrentState(), "New State");
    EXPECT_EQ(animator.Object().GetPose(), Pose{});
    // Names are compared as a whole, so the beginning of a known name isn't found.
    EXPECT_TRUE(animator.HasParameter("FRM-L1B2"));
    EXPECT_FALSE(animator.HasParameter("FRM-"));
}

TEST_F(Motion, SkeletonPlaysQueuesAndRejectsUnknownAnimations) {
    Skeleton& figure = object.Add<Skeleton>();
    figure.figure = "power_up";
    EXPECT_EQ(figure.Play("propeller_formation"), figure.Length("propeller_formation"));
    figure.Queue("propeller", true, 0.3f);
    // The queued animation waits 0.3 seconds after the end of the first. At 0.1 the first is
    // complete but still the current one, and at 0.4 the next has taken over.
    Run(figure.Length("propeller_formation") + 0.1);
    EXPECT_TRUE(figure.IsComplete());
    EXPECT_EQ(figure.Current(), "propeller_formation");
    Run(0.3);
    EXPECT_EQ(figure.Current(), "propeller");
    Run(5);
    EXPECT_FALSE(figure.IsComplete());
    EXPECT_TRUE(figure.IsLooping());

    // While time stands still, it keeps the first pose.
    figure.timeScale = 0;
    figure.Play("bomb");
    Run(3);
    EXPECT_EQ(figure.Time(), 0);
    figure.timeScale = 1;

    EXPECT_TRUE(figure.SetSkin("red"));
    EXPECT_FALSE(figure.SetSkin("plaid"));
    EXPECT_FALSE(figure.Has("dance"));
    // As with clips, an unknown animation gets a short length and completes.
    EXPECT_GT(figure.Play("dance"), 0);
    Run(0.5);
    EXPECT_TRUE(figure.IsComplete());
}

namespace {
// Draws the graphic on its own, without a camera or a scene, so that the quads counted are those
// of its visible particles.
std::size_t CountQuads(AnimatedGraphic& graphic) {
    Painter painter;
    painter.Begin(100, 100, 0);
    graphic.Draw(painter, Affine(), 1);
    return painter.Finish().quads.size();
}
}  // namespace

TEST_F(Motion, SkeletonHasTheSameSizeInTheWorldAndOnACanvas) {
    Display::Open(Screen::Headless(108, 192));
    // The camera sees 19.2 units on 192 rows, which makes 10 pixels per unit.
    SceneObject::Create("camera").Add<Camera>().halfHeight = 9.6f;
    const auto countSeen = [] {
        const Pixels shot = Display::Screenshot();
        // Counts what differs from opaque black. The check for 0 below makes sure that the
        // background adds nothing.
        return std::ranges::count_if(shot.data, [](std::uint32_t pixel) { return pixel != 0xFF000000; });
    };
    EXPECT_EQ(countSeen(), 0);
    Skeleton& figure = object.Add<Skeleton>();
    figure.figure = "hand";
    figure.Play("tap");
    const auto inWorld = countSeen();
    EXPECT_GT(inWorld, 50);
    SceneObject& canvas = SceneObject::Create("canvas");
    canvas.Add<Canvas>();
    object.SetParent(&canvas, false);
    EXPECT_NEAR(countSeen(), inWorld, inWorld / 10);
    figure.color.a = 0;
    EXPECT_EQ(countSeen(), 0);
}

TEST_F(Motion, ParticlesStartWithPlayAndFlyOnAfterStop) {
    // Effects must not draw numbers from the generator of the rules. Its state is compared at the
    // end, so that showing particles can't change the course of a game.
    const Random::State rules = Random::Rules().GetState();
    SceneObject& made = BuildObject(ParseMarkup(
        "<object><Particles sprites='effects/spark' burst='5' rate='10' duration='0.5' life='0.4 0.6' speed='1 2'/>"
        "</object>",
        "particles"));
    Particles& particles = *made.Get<Particles>();
    Run(0.2);
    EXPECT_EQ(CountQuads(particles), 0u);
    EXPECT_FALSE(particles.IsPlaying());
    Particles::PlayAll(made);
    // The burst is there at once, before a frame has passed.
    EXPECT_EQ(CountQuads(particles), 5u);
    Run(0.35);
    // At 10 per second about 3 have joined the 5 of the burst, and none has gone yet, as the
    // shortest life is 0.4.
    EXPECT_NEAR(CountQuads(particles), 8, 1);
    particles.Stop();
    // Stopping ends the supply, but the effect counts as playing until its last particle is gone,
    // after 0.6 seconds at most.
    EXPECT_TRUE(particles.IsPlaying());
    Run(0.7);
    EXPECT_FALSE(particles.IsPlaying());

    particles.looping = true;
    particles.Play();
    Run(5);
    EXPECT_TRUE(particles.IsPlaying());
    made.SetActive(false);
    EXPECT_FALSE(particles.IsPlaying());
    EXPECT_EQ(Random::Rules().GetState(), rules);
}

TEST_F(Motion, AllClipsAnimatorsAndSkeletonsInTheContentAreValid) {
    const auto each = [](const char* folder, const auto& use) {
        for (const auto& file : std::filesystem::directory_iterator(Content::Root() / folder))
            use(file.path().stem().string());
    };
    // The parent has a size, and the listener is there for clips that call or set something on it.
    SceneObject& player = SceneObject::Create("player", &BuildObject(ParseMarkup("<object size='9 9'/>", "")));
    player.Add<Listener>();
    each("clips", [&](const std::string& file) {
        const auto markup = ReadMarkup("clips/" + file + ".xml");
        for (const Markup& clip : markup->children) {
            // Clips that name other objects belong to a screen, whose own tests check them.
            if (std::ranges::any_of(clip.children, [](const Markup& move) { return move.Find("object"); })) continue;
            auto& one = player.Add<ClipPlayer>();
            one.Play(file + "/" + *clip.Find("name"));
            Run(0.05);
            // Removed before the next clip, so that two players never move the same object.
            one.Destroy();
        }
    });
    each("animators", [&](const std::string& file) {
        auto& one = player.Add<Animator>();
        one.states = file;
        one.HasParameter("");  // reads the file
        one.Destroy();         // its clips move objects of a screen
    });
    each("templates/effects", [&](const std::string& file) {
        const WeakRef<SceneObject> effect = CreateFromTemplate("effects/" + file);
        ASSERT_TRUE(effect) << file;
        Particles::PlayAll(*effect);
        std::vector<Particles*> all;
        effect->CollectInChildren(all);
        for (const Particles* one : all) EXPECT_TRUE(one->IsPlaying()) << file;
        Run(0.05);
    });
    each("figures", [&](const std::string& file) {
        auto& one = player.Add<Skeleton>();
        one.figure = file;
        const auto markup = ReadMarkup("figures/" + file + ".xml");
        for (const Markup& part : markup->children) {
            if (part.name == "skin") one.SetSkin(*part.Find("name"));
            if (part.name != "animation") continue;
            // One element can name several animations. Each is started, but only the last one is
            // played for its full length.
            for (const std::string& name : SplitList(*part.Find("name"))) one.Play(name, true);
            Run(one.Length(one.Current()));
        }
    });
    // Content that can't be loaded is logged and replaced, not thrown, so the faults show up only
    // in these messages.
    EXPECT_FALSE(log.Has("can't"));
    EXPECT_FALSE(log.Has("There is no"));
    EXPECT_FALSE(log.Has("has no skin"));
}

TEST_F(Motion, InvalidClipsReportARemedy) {
    const struct {
        const char* text;
        const char* message;
    } cases[] = {
        {"<clip><move at='0 1'/></clip>", "at: \"0 1\" is not a key like \"0.3: 1\""},
        {"<clip><move at='0: 1 OutBak'/></clip>", "did you mean OutBack?"},
        {"<clip><move at='0.2: 1, 0.1: 2'/></clip>", "comes after a later one"},
        {"<clip><cal at='1' name='x'/></clip>", "did you mean call?"},
        {"<clip><call at='1'/></clip>", "a call needs a name"},
    };
    for (const auto& [text, message] : cases) {
        try {
            Parse(text);
            ADD_FAILURE() << text;
        } catch (const MarkupError& error) {
            // The message is searched for within the text, which may also name the position.
            EXPECT_NE(std::string(error.what()).find(message), std::string::npos) << error.what();
        }
    }
}
