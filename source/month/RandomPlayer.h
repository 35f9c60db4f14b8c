#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Random.h"
#include "month/Game.h"

namespace month {

// A way on which the game got stuck.
struct DeadEnd {
    std::string problem;
    std::string options;  // of the game's start
    std::vector<std::string> script;
};

// Does anything at any moment: taps, drags, leaves, changes the clock, loses the line. Then a patient player takes
// over, who must come home, hear music there and begin a level.
class RandomPlayer {
public:
    // A seed is a session: its start, what is done in it, and when.
    explicit RandomPlayer(int seed);

    // None when all went well. Otherwise the shortest script that was found to lead to the same.
    std::optional<DeadEnd> Play();
    // Does one thing in another game.
    void ActAtRandom(Game& game);
    bool tells = false;  // every command, on the standard error

private:
    void Do(Game& game, std::string command);
    std::string Anywhere();
    std::string Beside();
    // What the patient player misses after such a session; empty when nothing.
    std::string ProblemOf(const std::function<void(Game& game)>& session) const;
    std::vector<std::string> Shorten(const std::string& problem);

    engine::Random dice;
    Game::Start start;
    std::vector<std::string> script;
};

}  // namespace month
