/*
 * Draws random trouble for a game, sends it as script commands, and checks after a death that no
 * progress is gone. Apply and Clear both set the clock through SetClockError, which remembers the
 * error it last set.
 */
#include "month/Mishaps.h"

#include <algorithm>
#include <fmt/core.h>

#include "engine/core/Json.h"

namespace month {

// After how many changes to its files the game is killed. A visit makes several hundred changes.
constexpr int earliestCrash = 20;
constexpr int latestCrash = 900;
constexpr int hour = 3600;
constexpr int maxSuppliesPerLevel = 3;  // supplies that one level can bring

// Repeated entries raise the odds: "up" is 2 of 11.
constexpr const char* services[] = {"up",   "up",        "offline",  "500", "401", "garbage",
                                    "lost", "slow:0.05", "once:404", "404", "page"};
constexpr const char* paths[] = {"/", "/v1.0/profile", "/v1.0/analytics", "/v1.0/gamedata", "/v1.0/teams"};
constexpr const char* stores[] = {"bought", "bought", "bought", "failed", "cancelled", "deferred"};
constexpr const char* ads[] = {"", "", "empty", "capped", "failed"};
constexpr int clocks[] = {0, 0, 0, -2 * hour, 5 * hour, 26 * hour, -30 * hour};

std::string Mishaps::NextCrash() { return fmt::format("kill {}", random.Range(earliestCrash, latestCrash)); }

void Mishaps::Apply(Game& game) {
    // Ends the fault of the visit before, which may concern another path.
    game.Do("services up");
    const std::string how = PickAny(random, services);
    game.Do(fmt::format("services {} {}", how, PickAny(random, paths)));
    game.Do(fmt::format("reply store {}", PickAny(random, stores)));
    game.Do(fmt::format("reply ads {}", PickAny(random, ads)));
    SetClockError(game, PickAny(random, clocks));
}

void Mishaps::Clear(Game& game) {
    for (const char* command : {"services up", "reply store bought", "reply ads"}) game.Do(command);
    SetClockError(game, 0);
}

void Mishaps::SetClockError(Game& game, int off) {
    // The command shifts the clock, so only the difference is sent: going from 18000 to -7200
    // sends "services clock -25200".
    if (off != clockError) game.Do(fmt::format("services clock {:+}", off - clockError));
    clockError = off;
}

void Mishaps::Compare(const brisklane::PlayerReport& before, const brisklane::PlayerReport& after,
                      const std::string& occasion) {
    ++crashes;
    // Each broken rule adds its own problem with both reports, and the later checks still run.
    const auto check = [&](bool holds, std::string_view problem) {
        if (!holds)
            problems.push_back(fmt::format("{}, in {}:\n  {}\n  {}", problem, occasion, engine::ToJson(before),
                                           engine::ToJson(after)));
    };
    check(after.level >= before.level, "a won level is lost");
    check(after.stars >= before.stars, "stars are lost");
    check(after.built >= before.built, "a decoration is lost");
    // A decoration counts as one used supply, so only the sum is compared: 5 supplies and 2 built
    // may become 4 and 3.
    check(after.supplies + after.built >= before.supplies + before.built, "supplies are lost");
    // When the game died, it may have saved one more decoration or level than the last report contains.
    check(after.supplies + after.built <= before.supplies + before.built + maxSuppliesPerLevel,
          "supplies came from nowhere");
    // Coins may fall only at PreFailed, where they can pay for continuing the level.
    check(after.coins >= before.coins || occasion == "PreFailed", "coins are lost");
    // "Help" explains a new obstacle when a level begins.
    constexpr std::string_view uses[] = {"LevelGoals", "LevelRetry", "Help", "Level", "Tools", "PreFailed"};
    // On these occasions, boosters can be used up after the last report, so a lower count proves
    // no loss.
    const bool mayUse = std::ranges::find(uses, occasion) != std::end(uses);
    for (const auto& [booster, count] : before.boosters)
        check(mayUse || after.boosters.at(booster) >= count, "a booster is lost");
    check(after.paid >= before.paid, "a purchase is lost");
}

}  // namespace month
