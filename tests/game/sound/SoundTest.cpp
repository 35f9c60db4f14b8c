/*
 * Checks sound effects and background music by running a small game world for a set time and
 * reading the state of its audio sources. Effects are requested through static calls and checked
 * through the list of played clips or the count of sounds in progress. Music is requested from the
 * one instance and checked by clip, volume and position as the fades advance. Both fixtures delete
 * the stored preferences first, because volumes and switches are kept there and would leak from
 * one test into the next.
 */
#include "engine/core/Random.h"
#include "engine/core/ScopedPause.h"
#include "engine/data/Preferences.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "game/SquareTypes.h"
#include "game/TargetType.h"
#include "game/screen_parts/EffectsHelper.h"
#include "game/sound/MusicBase.h"
#include "game/sound/SoundBase.h"
#include "tests/kit/WorldTest.h"

using namespace brisklane;

namespace {

class Sounds : public kit::WorldTest {
protected:
    Sounds() { Preferences::DeleteAll(); }

    // The caller's text continues an open start tag, so it must hold the attributes, the closing
    // '>' and then any child elements. Without attributes it is just ">".
    static SoundBase& Make(const std::string& fields) {
        BuildObject(ParseMarkup("<object name='SoundBase'><AudioSource/><SoundBase " + fields + "</SoundBase></object>",
                                "test"));
        return *SoundBase::Instance();
    }
    // Returns the names of the clips that have played since the last call.
    std::vector<std::string> Played() {
        std::vector<std::string> names;
        // A line looks like "Audio ice_chip - Vol - 0.5". The name starts at index 6, after "Audio
        // ", and ends before the next space, so a clip name must not contain spaces.
        for (const std::string& line : SoundBase::Instance()->LastPlayedAudio()) {
            names.push_back(line.substr(6, line.find(' ', 6) - 6));
        }
        // Drops the names that earlier calls returned. The minimum keeps the end of the range
        // inside the vector if the list is shorter than that count.
        names.erase(names.begin(), names.begin() + std::min<std::ptrdiff_t>(returned, std::ssize(names)));
        returned += std::ssize(names);
        return names;
    }
    // Number of names handed out by Played so far, which is where the next call begins.
    std::ptrdiff_t returned = 0;
};

using Names = std::vector<std::string>;

class Music : public kit::WorldTest {
protected:
    Music() { Preferences::DeleteAll(); }

    MusicBase& Make() {
        BuildObject(
            ParseMarkup("<object name='MusicBase'><AudioSource/><MusicBase maxVolume='0.5'/></object>", "test"));
        source = MusicBase::Instance()->audioSource;
        return *MusicBase::Instance();
    }
    // Set by Make, so a test must call Make before it uses the source.
    WeakRef<AudioSource> source;
    const AudioClip home{"music_home"};
    const AudioClip level{"music_level"};
};

}  // namespace

TEST_F(Sounds, SoundsAreSkippedUntilTheSceneIsLoaded) {
    SoundBase::PlayOneShot(&SoundBase::click);
    SoundBase::PlayOneShot(SoundBase::AnyVariant(&SoundBase::drop), 1, 0.5f);
    SoundBase::PlayComboSound(3);
    SoundBase::PlayLoop(&SoundBase::fireWorks);
    SoundBase::StopLoopContinuous();
    // Unlike the sounds requested above, the volume is not lost: the source has it once the scene
    // is loaded.
    SoundBase::SetVolume(0.25f);

    SoundBase::Init();
    SoundBase::Init();
    RunFrames(3);
    ASSERT_TRUE(SoundBase::Instance());
    EXPECT_EQ(log.Errors(), Names{});
    EXPECT_EQ(Scenes::FindAll<SoundBase>().size(), 1u);
    EXPECT_EQ(SoundBase::Instance()->Object().Get<AudioSource>()->Volume(), 0.25f);

    // Visits the described public members of a clip group, so a newly described slot is checked
    // without a change here. A slot with size() must not be empty, any other must refer to a clip.
    const auto expectClips = []<class Clips>(const Clips& clips) {
        using namespace boost::describe;
        boost::mp11::mp_for_each<describe_members<Clips, mod_public>>([&](auto slot) {
            SCOPED_TRACE(slot.name);
            if constexpr (requires { (clips.*slot.pointer).size(); }) {
                EXPECT_FALSE((clips.*slot.pointer).empty());
            } else {
                EXPECT_TRUE(clips.*slot.pointer);
            }
        });
    };
    expectClips(static_cast<const BoardClips&>(*SoundBase::Instance()));
    expectClips(static_cast<const ScreenClips&>(*SoundBase::Instance()));

    Scenes::Load("SoundBase");  // the second instance is destroyed
    EXPECT_EQ(Scenes::FindAll<SoundBase>().size(), 1u);
    // The instance has to outlive the replacement of all scenes.
    Scenes::ReplaceAll("none");
    RunFrames(2);
    EXPECT_TRUE(SoundBase::Instance());
}

TEST_F(Sounds, SoundStartsNoMoreOftenThanItsLimit) {
    Make("click='click'>");
    AudioSource& source = *SoundBase::Instance()->Object().Get<AudioSource>();
    const ScopedPause pause;  // buttons also click in a paused level
    // The second argument limits how many of these sounds may be in progress, so ten requests
    // start two. Without it, the ten requests further down all start.
    for (int i = 0; i < 10; i++) SoundBase::PlayOneShot(&SoundBase::click, 2);
    EXPECT_EQ(source.OneShotCount(), 2u);
    // Long enough for the clicks to end, even though the level is paused, so the next count starts
    // from zero.
    Run(0.12);
    EXPECT_EQ(source.OneShotCount(), 0u);
    for (int i = 0; i < 10; i++) SoundBase::PlayOneShot(&SoundBase::click);
    EXPECT_EQ(source.OneShotCount(), 10u);
}

TEST_F(Sounds, SoundDependsOnComboGoalAndLayer) {
    Make(
        "comboSnds='combo_1, combo_2, combo_3, combo_4, combo_5'>"
        "<targetCollectSounds targetType='ITEM1' clip='goal_1'/><targetCollectSounds targetType='ITEM3' clip='goal_3'/>"
        "<sqDestroySounds sqType='BLOCK' clips='ice_crack, ice_chip'/><clipVols clip='ice_chip' vol='0.5'/>");
    // There are five clips. Step 7 is past the end and gives the clip at index 7 - 5 = 2, combo_3,
    // while a negative step gives the first one.
    SoundBase::PlayComboSound(7);
    SoundBase::PlayComboSound(-3);
    EXPECT_EQ(Played(), (Names{"combo_3", "combo_1"}));
    SoundBase::PlayTargetCollectSnd(TargetType::ITEM3);
    // SOLID_BLOCK has no entry of its own and gets goal_1, the clip of the first entry.
    SoundBase::PlayTargetCollectSnd(TargetType::SOLID_BLOCK);
    // The layer is an index into the clips of the square: 1 selects ice_chip, whose volume is
    // halved by its clipVols entry.
    SoundBase::PlaySquareDestroySnd(SquareTypes::BLOCK, 1);
    EXPECT_EQ(Played(), (Names{"goal_3", "goal_1", "ice_chip"}));
    EXPECT_EQ(SoundBase::Instance()->LastPlayedAudio().back(), "Audio ice_chip - Vol - 0.5");

    AudioSource& source = *SoundBase::Instance()->Object().Get<AudioSource>();
    // Clears the sounds in progress, so that the zero below shows that the next three calls start
    // nothing. Layer 2 is past the two clips of BLOCK, and WIREBLOCK has no entry, which is logged
    // once for its two calls.
    source.Stop();
    SoundBase::PlaySquareDestroySnd(SquareTypes::BLOCK, 2);
    for (int layer : {1, 0}) SoundBase::PlaySquareDestroySnd(SquareTypes::WIREBLOCK, layer);
    EXPECT_EQ(source.OneShotCount(), 0u);
    EXPECT_EQ(log.Count("sqDestroySounds for WIREBLOCK"), 1);
}

TEST_F(Sounds, FrequentSoundsVaryInPitch) {
    Make("neverAlike='press, move'>");
    // Plays a clip and returns the mixed samples, because a change of pitch shows in the output
    // and not in the list of played clips.
    const auto record = [](const char* sound) {
        SoundBase::PlayOneShot(AudioClip(sound));
        std::vector<float> samples(AudioClip::framesPerSecond);
        AudioMixer::Mix(samples);
        return samples;
    };
    // The variation in pitch must not draw from the generator of the game rules, or playing a
    // sound would change the course of a level.
    const Random::State rules = Random::Rules().GetState();
    EXPECT_NE(record("move"), record("move"));
    EXPECT_EQ(record("click"), record("click"));
    EXPECT_EQ(Random::Rules().GetState(), rules);
}

TEST_F(Sounds, TapPlaysOnlyOneSound) {
    Make("popupOpen='popup_open' popupClose='popup_close'>");
    Button& button = SceneObject::Create("button").Add<Button>();
    button.sound = "click";
    button.Click();
    // The sound of a tap is looked up after two frames, when it is settled whether something else
    // has replaced the button's own click.
    RunFrames(2);
    EXPECT_EQ(Played(), Names{"click"});

    const auto opens = [] { SoundBase::PlayIfQuiet(SoundBase::Instance()->popupOpen); };  // as every popup does
    button.pressed.Add(opens);
    button.Click();
    RunFrames(2);
    EXPECT_EQ(Played(), Names{"popup_open"});

    // The handler that opens a popup is still attached, so this tap asks for three sounds: click,
    // popup_open and popup_close. The direct request wins over the other two.
    button.pressed.Add([] { SoundBase::PlayOneShot(&SoundBase::popupClose); });
    SoundBase::PlayOneShot(AudioClip("coin"));  // other sounds don't replace the sound of the tap
    button.Click();
    RunFrames(2);
    EXPECT_EQ(Played(), (Names{"coin", "popup_close"}));
}

TEST_F(Sounds, AnimationPlaysSoundByName) {
    Make(">");
    SceneObject& animated = SceneObject::Create("animated");
    animated.Add<EffectsHelper>();
    EXPECT_TRUE(NamedCall("PlaySFX(swish_1)").Call(animated));
    EXPECT_EQ(Played(), Names{"swish_1"});
}

TEST(AnimProbList, ClipIsChosenByWeight) {
    AnimProbList list;
    // The last word of an entry is its weight, so a name may contain spaces. The weights 1 and 3
    // give "wave" the share 1 / 4: parts up to and including 0.25 select it, larger ones select
    // "nod twice".
    ReadText("wave 1, nod twice 3", list);
    for (const auto& [part, name] : std::initializer_list<std::pair<float, const char*>>{
             {0, "wave"}, {0.25f, "wave"}, {0.26f, "nod twice"}, {1, "nod twice"}})
        EXPECT_EQ(list.At(part), name) << part;
}

TEST_F(Sounds, LatestSoundsAreListedIfSwitchedOn) {
    Scenes::Load("SoundBase");
    // Six sounds are played but the label shows the latest five, so "click" is missing from the
    // expected text. They also count if they were played before the list was switched on.
    for (const char* sound : {"click", "swish_1", "swish_2", "coin", "cash", "alert"})
        SoundBase::PlayOneShot(AudioClip(sound));
    RunFrames(2);
    EXPECT_EQ(Scenes::FindFirst<Label>(), nullptr);
    Preferences::SetInt("EnableAudioList", 1);
    RunFrames(1);
    ASSERT_TRUE(Scenes::FindFirst<Label>());
    EXPECT_EQ(Scenes::FindFirst<Label>()->text,
              "\nAudio swish_1 - Vol - 1\nAudio swish_2 - Vol - 1\nAudio coin - Vol - 1\nAudio cash - Vol - 1"
              "\nAudio alert - Vol - 1");
}

TEST_F(Sounds, NewLoopIsNotStoppedByTheTimerOfTheOldOne) {
    Make("fireWorks='fireworks' destroyPropeller='propeller_flight'>");
    // The markup has one source and SoundBase adds another for loops, which is expected second.
    const std::vector<AudioSource*> sources = Scenes::FindAll<AudioSource>();
    ASSERT_EQ(sources.size(), 2u);
    AudioSource& loop = *sources[1];
    // The first timer would end at 0.5 and the second ends at 0.3 + 0.5 = 0.8. The loop must
    // therefore still play at 0.6 and be silent at 0.9.
    SoundBase::PlayLoop(&SoundBase::destroyPropeller, 0.5f);
    Run(0.3);
    SoundBase::PlayLoop(&SoundBase::destroyPropeller, 0.5f);
    Run(0.3);
    EXPECT_TRUE(loop.IsPlaying());
    Run(0.3);
    EXPECT_FALSE(loop.IsPlaying());
    SoundBase::PlayLoopContinuous(&SoundBase::fireWorks);
    Run(10);
    EXPECT_TRUE(loop.IsPlaying());
    SoundBase::StopLoopContinuous();
    EXPECT_FALSE(loop.IsPlaying());
}

TEST_F(Music, EachFadeTakesASecond) {
    MusicBase& music = Make();
    // The volume rises from 0 to the maximum of 0.5 within a second, so it is 0.25 halfway.
    // Repeating the request at that point must not restart the fade, which is complete after 1.1
    // seconds.
    music.Play(home, true);
    EXPECT_EQ(source->Volume(), 0);
    Run(0.5);
    EXPECT_NEAR(source->Volume(), 0.25f, 0.02f);
    music.Play(home, true);  // already fading in
    Run(0.6);
    EXPECT_EQ(source->Clip(), home);
    EXPECT_EQ(source->Volume(), 0.5f);

    // Fades go on while the game is paused.
    const ScopedPause pause;
    // A change takes two fades: home is at half volume after 0.5 seconds, and level is at half
    // volume after 1.5.
    music.Play(level, true);
    Run(0.5);
    EXPECT_EQ(source->Clip(), home);
    EXPECT_NEAR(source->Volume(), 0.25f, 0.02f);
    Run(1);
    EXPECT_EQ(source->Clip(), level);
    EXPECT_NEAR(source->Volume(), 0.25f, 0.04f);
    Run(0.6);

    music.Stop();
    Run(1.1);
    EXPECT_EQ(source->Volume(), 0);
    // Stopping fades to silence but leaves the source running.
    EXPECT_TRUE(source->IsPlaying());
}

TEST_F(Music, LastRequestWinsDuringAFade) {
    MusicBase& music = Make();
    music.Play(level, true);
    Run(1.1);
    // The new request comes while the old track is fading out. The second round below asks again
    // 0.3 seconds after the new track has begun to fade in.
    music.Stop();
    Run(0.2);
    music.Play(home, true);
    Run(2);
    EXPECT_EQ(source->Clip(), home);
    EXPECT_EQ(source->Volume(), 0.5f);
    music.Play(level, true);
    Run(1.3);
    music.Play(home, true);
    Run(2);
    EXPECT_EQ(source->Clip(), home);
    EXPECT_EQ(source->Volume(), 0.5f);
}

TEST_F(Music, LoopingTrackContinuesWhereItStopped) {
    MusicBase& music = Make();
    const auto seconds = [&] { return static_cast<double>(source->Position()) / AudioClip::framesPerSecond; };
    music.Play(home, true);
    Run(5);
    music.Play(level, true);  // starts after a second of fading out
    Run(3);
    EXPECT_NEAR(seconds(), 2, 0.1);
    music.Play(home, true);
    Run(3);
    // Home played for 5 seconds and 1 more while fading out, so it continues at 6. Of the 3
    // seconds here, 1 goes to fading out level and 2 to home.
    EXPECT_NEAR(seconds(), 6 + 2, 0.1);
    // Without looping the track starts from the beginning: level had reached 3 seconds, yet it is
    // at 2 after this run.
    music.Play(level, false);
    Run(3);
    EXPECT_NEAR(seconds(), 2, 0.1);
}

TEST_F(Music, SilentMusicChangesAtOnce) {
    // With the stored volume at 0 there is nothing to fade, so the clip changes without a frame
    // being run.
    Preferences::SetFloat("Music", 0);
    MusicBase& music = Make();
    music.Play(home, true);
    music.Play(level, false);
    EXPECT_EQ(source->Clip(), level);
    music.SetMusicVolume(0.8f);
    EXPECT_TRUE(source->IsPlaying());
    EXPECT_EQ(source->Volume(), 0.8f);
    EXPECT_EQ(Preferences::GetFloat("Music"), 0.8f);
}

TEST_F(Music, TrackThatStartsWhileMutedIsSilent) {
    MusicBase& music = Make();
    music.Play(home, true);
    Run(1.1);
    music.Mute();
    music.Play(level, true);
    // Covers both fades of the change, so the silence comes from the mute and not from a fade
    // under way.
    Run(2);
    EXPECT_EQ(source->Clip(), level);
    EXPECT_EQ(source->Volume(), 0);
    music.UnMute();
    Run(0.1);
    EXPECT_EQ(source->Volume(), 0.5f);
}

TEST_F(Music, ResumingDuringAFadeDoesNotDelayIt) {
    MusicBase& music = Make();
    music.Play(home, true);
    Run(1.1);
    music.Pause();
    EXPECT_FALSE(source->IsPlaying());
    music.Mute();
    // Resuming ends the mute as well and fades in from silence, reaching half volume after 0.5
    // seconds.
    music.Resume();
    Run(0.5);
    EXPECT_NEAR(source->Volume(), 0.25f, 0.02f);
    music.Play(level, true);
    // Only 0.2 + 1.6 = 1.8 seconds pass between the request and the check, less than two full
    // fades, so a pause in between must not start the change anew.
    Run(0.2);
    music.Pause();
    music.Resume();
    Run(1.6);
    EXPECT_EQ(source->Clip(), level);
    EXPECT_EQ(source->Volume(), 0.5f);
}

TEST_F(Music, CallbackRunsOnceWhenTheMusicIsReady) {
    int calls = 0;
    MusicBase::Init([&] {
        calls++;
        MusicBase::Instance()->Play(MusicBase::Instance()->ExternalBg, true);
    });
    // Adds 100 so that a call of the second callback would be told apart from a repeated call of
    // the first.
    MusicBase::Init([&] { calls += 100; });
    RunFrames(5);
    EXPECT_EQ(calls, 1);
    ASSERT_TRUE(MusicBase::Instance());
    EXPECT_TRUE(MusicBase::Instance()->audioSource->IsPlaying());
    EXPECT_GE(MusicBase::Instance()->music.size(), 2u);
    EXPECT_EQ(log.Errors(), Names{});
}
