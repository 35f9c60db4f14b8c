/*
 * Moves an object like a mass on a spring. Push queues a delayed impulse and starts Swing if it
 * isn't running; Swing integrates in fixed steps until `ends`, then puts the object back at its
 * origin. The latest Push sets the spring and the end for the whole swing.
 */
#include "board/show/Wobble.h"

#include <cmath>

#include "engine/core/Clock.h"

namespace brisklane {

void Wobble::Push(Vec2 force, float delay, const BlastData& blast) {
    const double arrives = Clock::GameTime() + blast.surroundingDelay + delay;
    impulses.push_back({force, arrives});
    spring = blast;
    ends = arrives + blast.dislodgePeriod;
    if (!swinging.IsRunning()) swinging = StartRoutine(Swing());
}

void Wobble::End() {
    swinging.Stop();
    impulses.clear();
    Object().SetPosition({});
}

Routine Wobble::Swing() {
    Vec2 velocity;
    for (double last = Clock::GameTime(); last <= ends;) {
        co_await FixedStep();
        const double now = Clock::GameTime();
        const float step = static_cast<float>(now - last);
        last = now;
        // One push a step.
        if (const auto due = std::ranges::find_if(impulses, [now](const Impulse& one) { return one.time <= now; });
            due != impulses.end()) {
            velocity += due->force * (1 / spring.mass);
            impulses.erase(due);
        }
        // A negative dampingK selects critical damping, the least that settles without
        // oscillating: springK 100 and mass 1 give 20.
        const float damping = spring.dampingK >= 0 ? spring.dampingK : 2 * std::sqrt(spring.springK * spring.mass);
        const Vec2 force = Object().Position() * -spring.springK - velocity * damping;
        // Updating the velocity before the position keeps the swing more stable than the other
        // order would.
        velocity += force * (step / spring.mass);
        Object().SetPosition(Object().Position() + velocity * step);
    }
    End();
}

}  // namespace brisklane
