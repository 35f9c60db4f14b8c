#pragma once

#include <memory>
#include <string>
#include <vector>

namespace brisklane {

// Plays the real game in the background: opens each popup in the state that it needs, and plays a dialogue and a level.
// Finds mistakes in templates that only show in a running game. Create it before all threads, because it copies the
// process.
class GameCheck {
public:
    GameCheck();
    ~GameCheck();
    // Waits until everything is played. Returns all warnings and errors that the game has logged.
    std::vector<std::string> Finish();

private:
    struct Games;
    std::unique_ptr<Games> games;
};

}  // namespace brisklane
