#pragma once

#include <functional>
#include <set>

#include "engine/core/Random.h"
#include "month/Game.h"
#include "month/Ledger.h"

namespace month {

// What kind of player it is.
struct Character {
    bool pays = false;  // a little: the season pass, and coins when they run out
};

// Plays the game as a person would: looks, and taps what there is to tap.
class Player {
public:
    // `begin` starts the game anew; whenever it has died, the player does so and goes on.
    Player(Character character, std::function<std::unique_ptr<Game>()> begin, std::uint32_t seed);

    // Comes to the game, takes what waits there, and plays on until this many levels were tried or no life is left.
    void PlaySession(int levels);
    // The game sleeps until then, on the next day perhaps.
    void RestUntil(int hour);

    Ledger ledger;
    bool tells = false;  // every tap, on the standard error
    Game& CurrentGame() { return *game; }

private:
    enum class Place { Home, Level };

    void Begin();
    Place Arrive();
    bool Answer();
    bool AnswerLoss();
    bool Buy();
    bool TakeBoosterAlong();
    void UseTool();
    void Tap(const Sight& sight);
    bool DoChore();
    const Sight* FindPlay() const;
    bool EnterLevel();
    std::string State();
    void PlayLevel();
    // What has changed since the last tap came of it.
    void Account();
    [[noreturn]] void GiveUp(const std::string& problem);

    const Character character;
    const std::function<std::unique_ptr<Game>()> begin;
    engine::Random mind;
    std::unique_ptr<Game> game;
    std::vector<Sight> sights;
    int levelsLeft = 0;   // that this visit is meant for
    bool goesOn = false;  // with a level that was lost
    int lossesInARow = 0;
    bool equipped = false;  // for the next level
    std::string occasion;               // of the last tap
    std::set<std::string_view> looked;  // chores of this visit
};

}  // namespace month
