/*
 * Plays sounds through the mixer and checks how long they last and what they sound like. Without a
 * device, the test's clock moves the sources on, or a recording takes the mixed samples directly,
 * so the results are exact. One test opens a dummy device, which plays in real time instead. The
 * last tests compare a film's sound with its separate file and examine the sounds in the content
 * for clicks and clipping.
 */
#include <algorithm>
#include <cmath>
#include <filesystem>
#include <set>
#include <thread>

#include "engine/core/Content.h"
#include "engine/sound/AudioSource.h"
#include "tests/kit/WorldTest.h"

using namespace engine;

namespace {

class Audio : public kit::WorldTest {
protected:
    AudioSource& source = SceneObject::Create("player").Add<AudioSource>();

    // Mixes the next part of what is playing, which also moves the sources forward. A frame has
    // two values, left and right, hence the factor of 2.
    static std::vector<float> Record(double seconds) {
        std::vector<float> recorded(static_cast<std::size_t>(seconds * AudioClip::framesPerSecond) * 2);
        AudioMixer::Mix(recorded);
        return recorded;
    }
    // Long clips are streamed and short ones are held in memory; this gives the samples of either.
    // ReadFrom expects a frame but the vector counts samples, so its size is halved for the next
    // position.
    static std::vector<std::int16_t> SamplesOf(const AudioClip& clip) {
        const auto stream = clip.Stream();
        if (!stream) return clip.Samples();
        std::vector<std::int16_t> samples;
        while (samples.size() < stream->Length() * 2) {
            const auto more = stream->ReadFrom(samples.size() / 2);
            samples.insert(samples.end(), more.begin(), more.end());
        }
        return samples;
    }
    static float Peak(const std::vector<float>& recorded) {
        float peak = 0;
        for (float value : recorded) peak = std::max(peak, std::abs(value));
        return peak;
    }
};

}  // namespace

TEST_F(Audio, ClipEndsOnTimeWithoutADevice) {
    const AudioClip clip("popup_open");
    source.SetClip(clip);
    source.Play();
    Run(clip.Length() - 0.05);
    EXPECT_TRUE(source.IsPlaying());
    source.Pause();
    EXPECT_FALSE(source.IsPlaying());
    // Time that passes during the pause must not count: 0.05 seconds of the clip are left, and the
    // 0.1 below is enough to end it.
    Run(1);
    source.Play();  // continues where it was paused
    EXPECT_TRUE(source.IsPlaying());
    Run(0.1);
    EXPECT_FALSE(source.IsPlaying());

    source.SetLoop(true);
    source.SetVolume(0);
    source.Play();
    // A silent source moves on as well, and the loop keeps it playing after three lengths.
    Run(clip.Length() * 3);
    EXPECT_TRUE(source.IsPlaying());
    source.Object().SetActive(false);
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(Audio, MissingSoundIsLoggedOnceAndStillEnds) {
    const AudioClip missing("no_such_sound");
    source.PlayOneShot(missing);
    source.PlayOneShot(missing);
    EXPECT_EQ(log.Count("no_such_sound"), 1);
    EXPECT_GT(missing.Length(), 0);
    EXPECT_EQ(source.OneShotCount(), 2u);
    // A missing sound has a length too, so code that waits for its end goes on.
    Run(missing.Length() + 0.05);
    EXPECT_EQ(source.OneShotCount(), 0u);

    source.PlayOneShot(AudioClip());
    source.Play();  // no clip has been set
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(Audio, OneShotsAreMixedAtTheVolumeOfTheirSource) {
    const AudioClip clip("combo_5");
    source.PlayOneShot(clip);
    const float alone = Peak(Record(1));
    EXPECT_GT(alone, 0.05f);
    source.SetVolume(0.5f);
    source.PlayOneShot(clip, 0.5f);
    // The volumes of the source and of the shot are multiplied: 0.5 * 0.5 is a quarter. Two such
    // shots started together add up to half.
    EXPECT_NEAR(Peak(Record(1)), alone / 4, 0.01f);
    source.PlayOneShot(clip, 0.5f);
    source.PlayOneShot(clip, 0.5f);
    EXPECT_NEAR(Peak(Record(1)), alone / 2, 0.01f);

    source.SetVolume(1);
    for (int i = 0; i < 40; i++) source.PlayOneShot(clip);
    // Forty shots at once would add up far beyond the range, and the mix must still stay within 1.
    EXPECT_LE(Peak(Record(1)), 1.0f);
}

TEST_F(Audio, FasterOneShotIsTheSameSoundInLessTime) {
    const AudioClip clip("combo_5");
    source.PlayOneShot(clip);
    const std::vector<float> usual = Record(1);
    source.PlayOneShot(clip, 1, 1.5f);
    const std::vector<float> fast = Record(clip.Length() / 1.5 + 0.01);
    EXPECT_EQ(source.OneShotCount(), 0u);
    // At 1.5 times the speed, frame 2 * i of the fast sound is frame 3 * i of the usual one. With
    // two channels these are samples 4 * i and 6 * i, which fall on whole frames and need no
    // interpolation.
    for (std::size_t i = 0; i < 5000; i++) ASSERT_FLOAT_EQ(fast[4 * i], usual[6 * i]) << i;

    source.PlayOneShot(clip, 1, 0.5f);
    // At half speed the shot lasts two lengths: it still plays after 1.9 of them and has ended
    // after 2.1.
    Run(clip.Length() * 1.9);
    EXPECT_EQ(source.OneShotCount(), 1u);
    Run(clip.Length() * 0.2);
    EXPECT_EQ(source.OneShotCount(), 0u);
}

TEST_F(Audio, StoppingPausingAndVolumeChangesNeverClick) {
    source.SetClip(AudioClip("rainbow_glow"));
    source.SetLoop(true);
    source.Play();
    std::vector<float> recorded = Record(0.3);
    const auto recordMore = [&](double seconds) {
        const std::vector<float> more = Record(seconds);
        recorded.insert(recorded.end(), more.begin(), more.end());
    };
    source.SetVolume(0.2f);
    recordMore(0.1);
    source.SetVolume(1);
    recordMore(0.1);
    source.Pause();
    recordMore(0.1);
    source.Resume();
    recordMore(0.1);
    source.Stop();
    recordMore(0.1);
    float jump = 0;
    // Compares samples two apart, as these belong to the same channel. A volume that changed at
    // once, without a ramp, would show up as a large step.
    for (std::size_t i = 2; i < recorded.size(); i++) jump = std::max(jump, std::abs(recorded[i] - recorded[i - 2]));
    EXPECT_LT(jump, 0.08f);
    EXPECT_EQ(recorded.back(), 0);
}

TEST_F(Audio, MusicPlaysFromAnyFrameAndLoops) {
    const AudioClip music("music_bonus");
    const auto stream = music.Stream();
    ASSERT_TRUE(stream);
    const std::size_t length = stream->Length();
    const auto read = [&](std::size_t frame, std::size_t count) {
        std::vector<std::int16_t> samples;
        while (samples.size() < count * 2) {
            const auto more = stream->ReadFrom(frame + samples.size() / 2);
            samples.insert(samples.end(), more.begin(), more.end());
        }
        samples.resize(count * 2);
        return samples;
    };
    const std::vector<std::int16_t> inOneGo = read(100000, 9000);
    // Reading from the middle must give the same samples as reading on from before. 5,000 frames
    // further in are 10,000 samples.
    EXPECT_TRUE(std::ranges::equal(read(105000, 4000), std::span(inOneGo).subspan(10000)));

    source.SetClip(music);
    source.SetLoop(true);
    source.Play(length - 2000);
    Record(0.1);
    // A tenth of a second has 4,410 frames. The first 2,000 reach the end, and the rest is played
    // from the start.
    EXPECT_EQ(source.Position(), 4410u - 2000);
    const std::vector<float> recorded = Record(0.1);
    const std::vector<std::int16_t> begin = read(2410, 4410);
    // An even step stays on the left channel. Dividing by 32768 turns the stored values into the
    // mixer's range.
    for (std::size_t i = 0; i < recorded.size(); i += 500) EXPECT_NEAR(recorded[i], begin[i] / 32768.0f, 0.001f) << i;
}

TEST_F(Audio, DevicePlaysWithoutFrames) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    ASSERT_TRUE(AudioMixer::OpenDevice());
    source.SetClip(AudioClip("combo_1"));
    source.Play();
    Run(1);  // manual time doesn't affect the device
    // Kept for later, so that a failed check doesn't come between opening the device and waiting
    // for its sound.
    const bool stillPlayed = source.IsPlaying();
    // Waits up to 5 seconds of real time. The volume is changed meanwhile, as the game may do
    // while the device is playing.
    for (int tries = 0; tries < 250 && source.IsPlaying(); tries++) {
        source.SetVolume(0.004f * static_cast<float>(tries));
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
    }
    EXPECT_TRUE(stillPlayed);
    EXPECT_FALSE(source.IsPlaying());
    AudioMixer::CloseDevice();

    setenv("SDL_AUDIODRIVER", "no such driver", 1);
    EXPECT_FALSE(AudioMixer::OpenDevice());
    unsetenv("SDL_AUDIODRIVER");
    source.Play();
    // Without a device, the clock of the frames has to end the sound again.
    Run(1);
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(Audio, PlaysTheSoundOfAVideo) {
    const std::string film = *Content::Read("videos/kites.ogv");
    const AudioClip clip = AudioClip::OfVideo(film);
    EXPECT_NEAR(clip.Length(), 8, 0.1);
    EXPECT_EQ(SamplesOf(clip), SamplesOf(AudioClip("film_kites")));
    // Data without a readable sound gives an empty clip and no exception.
    for (const std::string& silent : {std::string(), film.substr(5000), std::string("no film")})
        EXPECT_FALSE(AudioClip::OfVideo(silent));
}

TEST_F(Audio, BakedSoundsNeitherClickNorClip) {
    const std::set<std::string> loops{"area_shimmer", "film_kites",       "fireworks",
                                      "music_bonus",  "music_home",       "music_level",
                                      "rainbow_glow", "propeller_flight", "reward_box_shake_loop"};
    int count = 0;
    for (const auto& file : std::filesystem::directory_iterator(Content::Root() / "sounds")) {
        if (file.path().extension() == ".txt") continue;
        const std::string name = file.path().stem();
        SCOPED_TRACE(name);
        const std::vector<std::int16_t> samples = SamplesOf(AudioClip(name));
        count++;

        const auto [lowest, highest] = std::ranges::minmax(samples);
        // Both become int, as std::max needs equal types and the lowest value has no positive
        // counterpart in 16 bits.
        EXPECT_LT(std::max(-int{lowest}, int{highest}), 32000);
        EXPECT_GT(highest, 1000);
        if (loops.contains(name)) {
            // In a loop the last frame is followed by the first, so these two must be close. Other
            // sounds have to begin and end near silence instead.
            EXPECT_LT(std::abs(samples[samples.size() - 2] - samples[0]), 1500);
            EXPECT_TRUE(!name.starts_with("music") || samples.size() >= 40 * 2 * AudioClip::framesPerSecond);
        } else {
            EXPECT_LT(std::abs(samples[0]), 700);
            EXPECT_LT(std::abs(samples[samples.size() - 2]), 60);
        }
    }
    // Without this, an empty or misplaced folder would pass, as the loop would have nothing to
    // check.
    EXPECT_GT(count, 100);
}
