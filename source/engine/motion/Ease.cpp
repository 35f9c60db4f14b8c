/*
 * Computes how far a movement has come after a fraction of its time. Most curves are written only
 * in their "In" form, and Out and InOut derive the others by mirroring it. Eased deals with both
 * ends before it chooses a formula, so the formulas needn't be exact there.
 */
#include "engine/motion/Ease.h"

#include <cmath>
#include <numbers>

namespace engine {
namespace {

constexpr float pi = std::numbers::pi_v<float>;
constexpr float overshoot = 1.70158f;  // by a tenth of the distance

float InSine(float t) { return 1 - std::cos(t * pi / 2); }
float InQuad(float t) { return t * t; }
float InCubic(float t) { return t * t * t; }
// Gives about 0.001 at 0, which is why Eased returns the ends itself.
float InExpo(float t) { return std::exp2(10 * (t - 1)); }
// Negative until t is about 0.63, which is the move backwards.
float InBack(float t) { return t * t * ((overshoot + 1) * t - overshoot); }
float OutElastic(float t) { return std::exp2(-10 * t) * std::sin((t - 0.075f) * 2 * pi / 0.3f) + 1; }
// Four parabolas that meet at 1. Between them the value dips to 0.75, 0.9375 and 0.984375, each
// time less deep.
float OutBounce(float t) {
    constexpr float steep = 7.5625f, unit = 2.75f;
    if (t < 1 / unit) return steep * t * t;
    if (t < 2 / unit) return t -= 1.5f / unit, steep * t * t + 0.75f;
    if (t < 2.5f / unit) return t -= 2.25f / unit, steep * t * t + 0.9375f;
    return t -= 2.625f / unit, steep * t * t + 0.984375f;
}

// Turns the curve around in time and distance: for InQuad at 0.25, 1 - 0.75 * 0.75 = 0.4375.
float Out(float (*in)(float), float t) { return 1 - in(1 - t); }
// Each half runs at double speed over half the distance: InQuad gives 0.125 at 0.25 and 0.875 at
// 0.75.
float InOut(float (*in)(float), float t) { return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2; }

}  // namespace

float Eased(Ease ease, float t) {
    if (t <= 0) return 0;
    if (t >= 1) return 1;
    switch (ease) {
        case Ease::Linear:
            return t;
        case Ease::Hold:
            return 0;
        case Ease::InSine:
            return InSine(t);
        case Ease::OutSine:
            return Out(InSine, t);
        case Ease::Smooth:
        case Ease::InOutSine:
            return InOut(InSine, t);
        case Ease::InQuad:
            return InQuad(t);
        case Ease::OutQuad:
            return Out(InQuad, t);
        case Ease::InOutQuad:
            return InOut(InQuad, t);
        case Ease::InCubic:
            return InCubic(t);
        case Ease::OutCubic:
            return Out(InCubic, t);
        case Ease::InOutCubic:
            return InOut(InCubic, t);
        case Ease::InExpo:
            return InExpo(t);
        case Ease::OutExpo:
            return Out(InExpo, t);
        case Ease::InOutExpo:
            return InOut(InExpo, t);
        case Ease::InBack:
            return InBack(t);
        case Ease::OutBack:
            return Out(InBack, t);
        case Ease::InOutBack:
            return InOut(InBack, t);
        case Ease::OutElastic:
            return OutElastic(t);
        case Ease::OutBounce:
            return OutBounce(t);
    }
    return t;
}

}  // namespace engine
