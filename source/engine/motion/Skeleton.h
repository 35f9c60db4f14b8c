#pragma once

#include <array>
#include <deque>

#include "engine/draw/Sprite.h"
#include "engine/motion/AnimatedGraphic.h"
#include "engine/motion/Playback.h"

namespace engine {

struct SkeletonPlan;

// A skeletal animation from a file of content/figures. It consists of objects with sprites, which are nested as in a
// scene file, and has its own skins and animations:
//
//     <figure>
//       <object name="body"><SpriteRenderer sprite="guide/body"/>
//         <object name="arm" at="0.7 1.5"><SpriteRenderer sprite="guide/arm" order="-1"/></object>
//       </object>
//       <skin name="red"><set object="body" sprite="guide/red_body"/></skin>
//       <animation name="wave"><move object="body/arm" turn="0: 0, 0.5: 140, 1: 0"/></animation>
//     </figure>
//
// An animation is an AnimationClip that may have several names. It is played on a track. Higher tracks override lower
// ones.
class Skeleton : public AnimatedGraphic {
public:
    std::string figure;  // name of the file
    std::string skin;
    std::string animation;  // loops whenever the skeleton is shown, unless empty
    float timeScale = 1;
    // How many seconds a new animation takes to fade in.
    float mix = 0;

    // Replaces the animation on this track, and clears its queue. Returns the length in seconds. If the animation is
    // missing, logs this once and ends after a moment. Call Has first if there is an alternative.
    float Play(const std::string& name, bool loop = false, int track = 0);
    // Starts the animation `delay` seconds after the end of all earlier ones. If one of them loops, it finishes its
    // current round.
    float Queue(const std::string& name, bool loop = false, float delay = 0, int track = 0);
    // Stops the track and removes its pose.
    void Clear(int track = 0);

    bool Has(const std::string& name) const;
    float Length(const std::string& name) const;
    // The name of the track's animation, or empty.
    const std::string& Current(int track = 0) const;
    float Time(int track = 0) const;
    bool IsLooping(int track = 0) const;
    // True if the animation has ended. Never true for a loop.
    bool IsComplete(int track = 0) const;

    // Resets all sprites and applies the skin. If the figure doesn't have this skin, logs a warning and returns false.
    bool SetSkin(const std::string& name);

    void Wake() override;
    void Enabled() override;
    void Move(float seconds) override;
    void Draw(Painter& painter, const Affine& toWorld, float alpha) override;

    static constexpr int trackCount = 4;

private:
    struct Next {
        std::string name;
        bool loop;
        float delay;
    };
    struct Track {
        Playback playback;
        std::string name;
        std::deque<Next> next;
        float waited = 0;  // since the end of the last animation
    };
    struct Look {
        Sprite sprite;
        Color color;
        bool active;
    };
    struct Part {
        SpriteRenderer* renderer;
        Look own;      // without a skin
        Look dressed;  // with the skin, before any animation
    };
    const SkeletonPlan& Plan() const;
    std::shared_ptr<const AnimationClip> Find(const std::string& name) const;
    void Build();
    void Begin(Track& track, const std::string& name, bool loop);
    static Look LookOf(const SpriteRenderer& renderer);
    static void Show(SpriteRenderer& renderer, const Look& look);

    mutable std::shared_ptr<const SkeletonPlan> plan;
    const SkeletonPlan* built = nullptr;
    std::unique_ptr<SceneObject> joints;  // not in a scene, so that nothing else finds, copies or draws them
    std::vector<Part> parts;              // in drawing order
    std::array<Track, trackCount> tracks;
};
BOOST_DESCRIBE_STRUCT(Skeleton, (AnimatedGraphic), (figure, skin, animation, timeScale, mix, SetSkin))

}  // namespace engine
