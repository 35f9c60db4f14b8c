#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Random.h"
#include "month/Game.h"

namespace month {

// A problem that stopped the patient player, and how to get there.
struct DeadEnd {
    std::string problem;
    std::string options;  // of the command line
    std::vector<std::string> script;
};

// Does random things at random times: taps, drags, leaves, changes the clock or loses the connection. Then a patient
// player takes over, and must reach the hub, hear music there and start a level.
class RandomPlayer {
public:
    // The seed determines the start, and everything that the player does.
    explicit RandomPlayer(int seed);

    // Returns `nullopt` if nothing went wrong. Otherwise returns the shortest script found that leads to the same
    // problem.
    std::optional<DeadEnd> Play();
    void DoRandomAction(Game& game);
    bool verbose = false;  // print each command to the standard error

private:
    void Do(Game& game, std::string command);
    std::string RandomPoint();
    std::string RandomPointNearEdge();
    // Returns what stops the patient player after a session, or an empty text.
    std::string ProblemOf(const std::function<void(Game& game)>& session) const;
    std::vector<std::string> Shorten(const std::string& problem);

    engine::Random random;
    Game::Start start;
    std::vector<std::string> script;
};

}  // namespace month
