#pragma once

#include <array>
#include <deque>

#include "engine/draw/Sprite.h"
#include "engine/motion/AnimatedGraphic.h"
#include "engine/motion/Playback.h"

namespace engine {

struct SkeletonPlan;

// A jointed figure of content/figures: objects as in a scene file, that hold each other and show pictures, with looks
// (skins) and animations of their own:
//
//     <figure>
//       <object name="body"><SpriteRenderer sprite="guide/body"/>
//         <object name="arm" at="0.7 1.5"><SpriteRenderer sprite="guide/arm" order="-1"/></object>
//       </object>
//       <skin name="red"><set object="body" sprite="guide/red_body"/></skin>
//       <animation name="wave"><move object="body/arm" turn="0: 0, 0.5: 140, 1: 0"/></animation>
//     </figure>
//
// An animation is a clip (see there), of one or several names. It is played on a track; those of higher tracks go over
// the lower ones.
class Skeleton : public AnimatedGraphic {
public:
    std::string figure;     // the file's name
    std::string skin;       // when it wakes
    std::string animation;  // loops whenever it is shown; none when empty
    float timeScale = 1;
    // Seconds in which an animation takes over from the one before.
    float mix = 0;

    // Replaces what the track plays and forgets what was to follow; answers the length in seconds. A missing animation
    // is logged once and is over after a moment: ask Has where another would do.
    float Play(const std::string& name, bool loop = false, int track = 0);
    // Begins `delay` after the end of what plays and was queued before; a loop ends with its round.
    float Queue(const std::string& name, bool loop = false, float delay = 0, int track = 0);
    // Nothing plays any more; the joints go back.
    void Clear(int track = 0);

    bool Has(const std::string& name) const;
    float Length(const std::string& name) const;
    // Of the track; empty when there is none.
    const std::string& Current(int track = 0) const;
    float Time(int track = 0) const;
    bool IsLooping(int track = 0) const;
    // It came to its end. Never so for a loop.
    bool IsComplete(int track = 0) const;

    // False, with a log line, for a skin that the figure does not have. All pictures go back to their own first.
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
        float waited = 0;  // since the end of what played
    };
    struct Look {
        Sprite sprite;
        Color color;
        bool active;
    };
    struct Part {
        SpriteRenderer* picture;
        Look own;      // without a skin
        Look dressed;  // before an animation changes it
    };
    const SkeletonPlan& Plan() const;
    std::shared_ptr<const AnimationClip> Find(const std::string& name) const;
    void Build();
    void Begin(Track& track, const std::string& name, bool loop);
    static Look LookOf(const SpriteRenderer& picture);
    static void Show(SpriteRenderer& picture, const Look& look);

    mutable std::shared_ptr<const SkeletonPlan> plan;
    const SkeletonPlan* built = nullptr;
    std::unique_ptr<SceneObject> joints;  // stand in no scene: nobody else finds, copies or draws them
    std::vector<Part> parts;              // in the order in which they are drawn
    std::array<Track, trackCount> tracks;
};
BOOST_DESCRIBE_STRUCT(Skeleton, (AnimatedGraphic), (figure, skin, animation, timeScale, mix, SetSkin))

}  // namespace engine
