#pragma once

namespace engine {

// Game time stands still while one lives, whoever else lets it go on.
class StandStill {
public:
    StandStill();
    ~StandStill();
    StandStill(const StandStill&) = delete;
    StandStill& operator=(const StandStill&) = delete;
};

}  // namespace engine
