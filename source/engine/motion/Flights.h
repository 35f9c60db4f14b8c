#pragma once

#include <functional>
#include <memory>

namespace engine {

// Calls `done` once when several flying objects, such as coins, have all landed. An object whose tween or routine is
// destroyed on the way also counts as landed.
//
//     Flights flights([self = WeakRef(this)] { if (self) self->Close(); });
//     for (SceneObject* coin : coins) Tween::Move(*coin, target, 0.5f, {.end = flights.Add([…] { AddCoin(); })});
//
// `done` is not called before `flights` goes out of scope. It is called even if nothing was added.
class Flights {
public:
    explicit Flights(std::function<void()> done);
    // Call the returned function once, when the object lands. If the object is destroyed before that, `landed` is not
    // called.
    std::function<void()> Add(std::function<void()> landed = {}) const;

private:
    struct Group;
    std::shared_ptr<Group> group;
};

}  // namespace engine
