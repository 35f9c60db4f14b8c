#include "month/Futures.h"

#include <fmt/format.h>

#include "engine/data/TemporaryFolder.h"
#include "month/Fate.h"
#include "month/Player.h"
#include "month/RandomPlayer.h"

namespace month {

namespace {

constexpr int calmWeeks = 3;
constexpr int hour = 3600, day = 24 * hour;
constexpr int sleeps[] = {hour, 9 * hour, 30 * hour, 8 * day, 33 * day};
constexpr int clocks[] = {9 * day, -9 * day, 40 * day, -40 * day, 700 * day, -700 * day};

struct Beginning {
    int level, area, supplies;
};
constexpr Beginning beginnings[] = {{8, 0, 6}, {15, 1, 4}, {30, 1, 15}, {45, 2, 8}, {76, 3, 16}, {81, 3, 40}};

constexpr const char* connecting[] = {"popup SOCIAL_AUTHENTICATION_POPUP", "wait 1", "tap Google", "wait 8"};

// A popup or icon, and the least number of taps on it in the calm weeks, even with bad luck.
struct Due {
    std::string_view occasion;
    int least;
};
constexpr Due dues[] = {{"Advert", 70},      {"CrossPromo", 1},  {"DailyBonus", 19},    {"FreeCoins", 38},
                        {"PlayButtons", 80}, {"PowerRush", 110}, {"QuestReward", 25},   {"SeasonPass", 120},
                        {"StarBox", 7},      {"StreetSale", 24}, {"StarTournament", 80}};

class Life {
public:
    Life(int seed, bool tells) : dice(static_cast<std::uint32_t>(seed)), fate(dice.Next()), tells(tells) {
        const Beginning first = PickAny(dice, beginnings);
        start = {.data = folder.path,
                 .now = fmt::format("2026-{:02}-{:02}T{:02}:50:00Z", dice.Range(1, 13), dice.Range(1, 29),
                                    dice.Range(0, 24)),
                 .seed = seed};
        start.options = {"--age", "30"};
        for (const std::string& item :
             {fmt::format("CurrentMatchThreeLevel={}", first.level), fmt::format("CurrentAreaIndex={}", first.area),
              fmt::format("SuppliesCount={}", first.supplies)})
            start.options.insert(start.options.end(), {"--profile", item});
    }

    // Plays one visit after a long sleep, and kills the game at the end or earlier.
    void SufferVisit() {
        const bool dies = dice.Value() < 0.4f;
        if (dies) start.fault = fate.NextDeath();
        Player player = Begin();
        player.onVisit = [&, isNew = true](Game& game) mutable {
            if (!std::exchange(isNew, false)) return;  // the game has died and restarted
            game.Try("until Home");
            game.Do(fmt::format("clock +{}", PickAny(dice, sleeps)));
            fate.Disturb(game);
            if (dice.Value() < 0.4f) fate.SetClock(game, PickAny(dice, clocks));
            game.Do(fmt::format("answer google {}", dice.Value() < 0.7f ? "ann" : "bob"));
            start.now = game.Player().time;
            if (dies) return;
            if (dice.Value() < 0.3f)
                for (const char* command : connecting) game.Try(command);
            RandomPlayer acting(static_cast<int>(dice.Next() >> 1));
            for (int acts = dice.Range(0, 40); acts > 0; --acts) acting.ActAtRandom(game);
            game.Try("resume");
            start.now = game.Player().time;
        };
        try {
            player.Visit(dice.Range(0, 5));
            start.now = player.ledger.Last().time;
        } catch (const engine::Exception&) {  // the visit simply ends here
        }
    }

    // Starts the game again each week, because campaigns appear only after a start, and not after every one. Returns
    // what came too rarely.
    std::string LiveCalmly() {
        std::map<std::string, int> met;
        for (int week = 0; week < calmWeeks; ++week) {
            Player player = Begin();
            player.onVisit = [&](Game& game) {
                fate.Calm(game);
                game.Do("answer google ann");
            };
            player.onDeath = [](const auto&...) { throw engine::Exception("the game has crashed"); };
            for (int day = 0; day < 7; ++day) {
                player.PlayDay();
                for (const auto& [occasion, times] : player.ledger.Days().back().occasions) met[occasion] += times;
            }
            player.Save();
            start.now = player.ledger.Last().time;
        }
        std::string missing;
        for (const Due& due : dues)
            if (const int times = met[std::string(due.occasion)]; times < due.least)
                missing += fmt::format(" {} only {} times;", due.occasion, times);
        return missing;
    }

private:
    Player Begin() {
        const auto begin = [this](const std::string&) {
            auto game = std::make_unique<Game>(start);
            start.fault.clear();  // only the first start has the fault
            return game;
        };
        Player player({.pays = true}, begin, dice.Next());
        player.tells = tells;
        return player;
    }

    engine::Random dice;
    Fate fate;
    const bool tells;
    const engine::TemporaryFolder folder;
    Game::Start start;
};

}  // namespace

std::string FindWhatIsMissing(int seed, bool tells) try {
    Life life(seed, tells);
    for (int visits = 5 + seed % 12; visits > 0; --visits) life.SufferVisit();
    const std::string missing = life.LiveCalmly();
    return missing.empty() ? "" : fmt::format("Player {}:{}", seed, missing);
} catch (const engine::Exception& stuck) {
    return fmt::format("Player {}: {}", seed, stuck.what());
}

}  // namespace month
