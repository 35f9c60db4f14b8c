#pragma once

#include <functional>
#include <set>

#include "engine/core/Random.h"
#include "month/Game.h"
#include "month/Ledger.h"

namespace month {

// What kind of player it is.
struct Character {
    bool pays = false;       // a little: the season pass, and coins when they run out
    bool hasFriends = true;  // joins a team
};

// Plays the game as a person would: looks, and taps what there is to tap.
class Player {
public:
    // Starts the game at this moment.
    using Starter = std::function<std::unique_ptr<Game>(const std::string& now)>;
    Player(Character character, Starter start, std::uint32_t seed);

    // Comes in the morning and in the evening. Begins and ends with a morning.
    void PlayDay();
    // Takes what waits there, and plays until this many levels were tried or no life is left.
    void Visit(int levels);
    // Saves the game, as the system has it done when the player leaves.
    void Save();

    // Called in each visit before anything else.
    std::function<void(Game& game)> onVisit;
    // The game has died and runs again: what there was when the player last looked, what is left, and what the player
    // was at.
    std::function<void(const brisklane::PlayerReport& before, const brisklane::PlayerReport& after,
                       const std::string& occasion)>
        onDeath;

    Ledger ledger;
    bool tells = false;  // every tap, on the standard error
    const Game& CurrentGame() const { return *game; }

private:
    enum class Place { Home, Level };
    enum class Next { GoOn, Leave };

    void Begin(const std::string& now);
    // The game sleeps until then, on the next day perhaps.
    void RestUntil(int hour);
    Next Step();
    void Revive();
    Place Arrive();
    bool Answer();
    bool AnswerLoss();
    bool Buy();
    bool TakeBoosterAlong();
    void UseTool();
    void Tap(const VisibleElement& element);
    bool DoChore();
    void VisitTeam();
    bool EnterLevel();
    std::string State();
    void PlayLevel();
    // What has changed since the last tap came of it.
    void Account();
    [[noreturn]] void GiveUp(const std::string& problem);

    const Character character;
    const Starter start;
    engine::Random mind;
    std::unique_ptr<Game> game;
    std::vector<VisibleElement> elements;
    int levelsLeft = 0;   // that this visit is meant for
    bool goesOn = false;  // with a level that was lost
    int packsLeft = 0;    // of coins, to be bought in this visit
    int price = 0;        // of going on with the lost level
    int lossesInARow = 0;
    bool equipped = false;              // for the next level
    std::string occasion;               // of the last tap
    std::set<std::string_view> looked;  // chores of this visit
};

}  // namespace month
