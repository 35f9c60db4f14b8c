/*
 * Swings an image around its resting position at (0, 0). `Push` stores an impulse with the step at
 * which it arrives, and starts `Swing` if it isn't running. `Swing` turns due impulses into
 * velocity and moves the spring step by step until `ends`, when `End` puts the image back.
 */
#include "board/effects/Wobble.h"

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/FixedTime.h"

namespace brisklane {

void Wobble::Push(Vec2 force, float delay, const BlastData& blast) {
    const long arrives = FixedTime::Now() + FixedTime::StepsIn(blast.surroundingDelay + delay);
    impulses.push_back({force, arrives});
    spring = blast;
    ends = arrives + FixedTime::StepsIn(blast.dislodgePeriod);
    if (!swinging.IsRunning()) swinging = StartRoutine(Swing());
}

void Wobble::End() {
    swinging.Stop();
    impulses.clear();
    Object().SetPosition({});
}

Routine Wobble::Swing() {
    Vec2 velocity;
    constexpr auto step = static_cast<float>(Clock::fixedStep);
    while (FixedTime::Now() <= ends) {
        co_await FixedStep();
        if (const auto pending =
                std::ranges::find_if(impulses, [](const Impulse& one) { return one.step <= FixedTime::Now(); });
            pending != impulses.end()) {
            velocity += pending->force * (1 / spring.mass);
            impulses.erase(pending);
        }
        // A negative `dampingK` asks for critical damping, which brings the image back without
        // swinging to and fro. With a `springK` of 100 and a mass of 1, it is 2 * sqrt(100) = 20.
        const float damping = spring.dampingK >= 0 ? spring.dampingK : 2 * std::sqrt(spring.springK * spring.mass);
        const Vec2 force = Object().Position() * -spring.springK - velocity * damping;
        velocity += force * (step / spring.mass);
        Object().SetPosition(Object().Position() + velocity * step);
    }
    End();
}

}  // namespace brisklane
