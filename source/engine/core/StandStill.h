#pragma once

namespace engine {

// Game time stands still while one lives. Several may, each for a reason of its own.
class StandStill {
public:
    StandStill();
    ~StandStill();
    StandStill(const StandStill&) = delete;
    StandStill& operator=(const StandStill&) = delete;
};

}  // namespace engine
