/*
 * Lights a firework as soon as the component is enabled and another after each interval, while a
 * sound loops. Each one is created below this object with its own place, size, colour and speed.
 * All random values come from the generator for effects.
 */
#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/Random.h"
#include "engine/draw/Image.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/scene/Component.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

class FireworksSystem : public Component {
public:
    Template fireWorkPrefab;  // needs an image below it, and the clip "Fireworks"
    float fireworkEveryXSecond = 0.3f;
    std::vector<Color> colorsList;  // empty: random colours

    void Enabled() override;
    void Disabled() override;

private:
    Routine LightFireworks();
    void LightFirework();
};
BOOST_DESCRIBE_STRUCT(FireworksSystem, (Component), (fireWorkPrefab, fireworkEveryXSecond, colorsList))

DESCRIBE_COMPONENT(FireworksSystem);

namespace {

constexpr const char* burst = "Fireworks";

// Picks a hue on a circle of six units and a saturation, always at full brightness. Hue 0 with
// saturation 1 gives {1, 0, 0}; with saturation 0.5 it gives {1, 0.5, 0.5}.
Color RandomColor() {
    Random& random = Random::Effects();
    const float hue = random.Range(0.0f, 6.0f), saturation = random.Range(0.0f, 1.0f);
    const auto part = [&](float shift) {
        // A channel is full within one unit of the wrapped position 0, and zero from 2 to 4, with
        // slopes between. For example, hue 5 with shift 4 wraps from 9 to 3 and gives 0.
        const float full = std::clamp(std::abs(std::fmod(hue + shift, 6.0f) - 3) - 1, 0.0f, 1.0f);
        return std::lerp(1.0f, full, saturation);
    };
    return {part(0), part(4), part(2)};
}

}  // namespace

void FireworksSystem::Enabled() {
    SoundBase::PlayLoopContinuous(&SoundBase::fireWorks);
    StartRoutine(LightFireworks());
}

void FireworksSystem::Disabled() { SoundBase::StopLoopContinuous(); }

Routine FireworksSystem::LightFireworks() {
    while (true) {
        LightFirework();
        // Reads the interval anew in each round, so a changed value counts from the next wait on.
        co_await Seconds(fireworkEveryXSecond);
    }
}

void FireworksSystem::LightFirework() {
    Random& random = Random::Effects();
    const WeakRef<SceneObject> firework = fireWorkPrefab.Create(&Object());
    if (!firework) return;
    const Vec2 room = Object().LocalRect().size;
    // Positions are offsets from the middle: a width of 800 gives x from -400 to 400.
    firework->SetPosition({random.Range(-room.x / 2, room.x / 2), random.Range(-room.y / 2, room.y / 2)});
    firework->SetScale(random.Range(0.5f, 1.0f));
    firework->NeedInChildren<Image>().color = colorsList.empty() ? RandomColor() : PickAny(random, colorsList);
    auto& player = firework->Need<ClipPlayer>();
    player.speed = random.Range(1.0f, 1.2f);
    player.Play(burst);
}

}  // namespace brisklane
