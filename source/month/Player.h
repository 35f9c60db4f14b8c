#pragma once

#include <functional>
#include <set>

#include "engine/core/Random.h"
#include "month/Game.h"
#include "month/Ledger.h"

namespace month {

struct PlayerTraits {
    bool pays = false;       // buys the season pass, and coins when they run out
    bool hasFriends = true;  // joins a team
};

// Plays the game as a person would: looks at the screen, and taps what is there.
class Player {
public:
    using Starter = std::function<std::unique_ptr<Game>(const std::string& now)>;
    Player(PlayerTraits traits, Starter start, std::uint32_t seed);

    // Visits the game in the morning and in the evening, and rests until the next morning.
    void PlayDay();
    // Collects what is waiting, and plays until `levels` levels were tried or no life is left.
    void Visit(int levels);
    // Sends the game to the background and back, which saves it.
    void Save();

    // Called at the start of each visit, and after each restart of the game.
    std::function<void(Game& game)> onVisit;
    // Called after the game has died and was restarted, with the last report before, the first report after, and what
    // the player was doing.
    std::function<void(const brisklane::PlayerReport& before, const brisklane::PlayerReport& after,
                       const std::string& occasion)>
        onCrash;

    Ledger ledger;
    bool verbose = false;  // print each tap to the standard error
    const Game& CurrentGame() const { return *game; }

private:
    enum class Place { Home, Level };
    enum class Next { Continue, Leave };

    void Begin(const std::string& now);
    // Moves the clock forward to this hour, if necessary on the next day.
    void AdvanceClockTo(int hour);
    Next Step();
    void RestartGame();
    Place Arrive();
    bool React();
    bool ReactToLoss();
    bool Buy();
    bool SelectBooster();
    void UseTool();
    void Tap(const VisibleElement& element);
    bool DoChore();
    void VisitTeam();
    bool EnterLevel();
    std::string State();
    void PlayLevel();
    // Attributes everything that has changed since the last tap to what was tapped.
    void RecordChanges();
    [[noreturn]] void GiveUp(const std::string& problem);

    const PlayerTraits traits;
    const Starter start;
    engine::Random random;
    std::unique_ptr<Game> game;
    std::vector<VisibleElement> elements;
    int levelsLeft = 0;           // to try in this visit
    bool continuesLevel = false;  // continues a lost level
    int packsLeft = 0;            // packs of coins to buy in this visit
    int price = 0;                // for continuing the lost level
    int lossesInARow = 0;
    bool equipped = false;                  // has a booster for the next level
    std::string occasion;                   // what was tapped last
    std::set<std::string_view> doneChores;  // chores done in this visit
};

}  // namespace month
