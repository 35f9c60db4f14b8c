#pragma once

#include "engine/core/Clock.h"
#include "game/profile/Saved.h"

namespace brisklane {

// Stars won while the running contest is unknown, because the last one is over or the backend doesn't reply. The
// profile keeps them until the contest of that time is known.
class EarlyStars {
public:
    explicit EarlyStars(const char* key) : key(key), savedStars(key) {}

    void Add(int stars);
    // Removes all stars, and returns those won since the contest's start.
    int TakeFor(engine::UtcTime start);

private:
    const char* key;
    Saved<std::string> savedStars;
};

}  // namespace brisklane
