#pragma once

#include <functional>
#include <memory>

namespace engine {

// Counts things on their way, coins for instance, and calls `done` once when the last one has landed. One that dies
// on the way, with its tween or its routine, counts as landed.
//
//     Flights flights([self = WeakRef(this)] { if (self) self->Close(); });
//     for (SceneObject* coin : coins) Tween::Move(*coin, purse, 0.5f, {.end = flights.Add([…] { AddCoin(); })});
//
// `done` waits for this to go out of scope, and is then called even if nothing was added.
class Flights {
public:
    explicit Flights(std::function<void()> done);
    // To be called once, at the landing. `landed` is not called for one that dies.
    std::function<void()> Add(std::function<void()> landed = {}) const;

private:
    struct Group;
    std::shared_ptr<Group> group;
};

}  // namespace engine
