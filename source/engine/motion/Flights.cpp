#include "engine/motion/Flights.h"

#include <utility>

#include "engine/core/Log.h"

namespace engine {

// Shared by all objects that are still flying. When the last one lands, this is destroyed and calls `done`.
struct Flights::Group {
    std::function<void()> done;
    Group() = default;
    Group(const Group&) = delete;
    ~Group() {
        try {
            if (done) done();
        } catch (...) {
            LogCurrentException("end of flights");
        }
    }
};

Flights::Flights(std::function<void()> done) : group(std::make_shared<Group>()) { group->done = std::move(done); }

std::function<void()> Flights::Add(std::function<void()> landed) const {
    return [flight = std::make_shared<std::shared_ptr<Group>>(group), landed = std::move(landed)] {
        const std::shared_ptr<Group> held = std::exchange(*flight, nullptr);
        if (held && landed) landed();
    };
}

}  // namespace engine
