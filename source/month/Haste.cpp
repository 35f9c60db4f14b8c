#include "month/Haste.h"

#include <algorithm>
#include <fmt/format.h>
#include <set>

#include "engine/core/Json.h"
#include "month/Player.h"

namespace month {

namespace {

constexpr int taps = 1600;
constexpr const char* pause = "wait 0.05";
constexpr int timeLost = 900;  // seconds of infinite lives that may pass during the taps

// Controls that cost something, draw at random, leave the hub for good or offer extras. Hasty players don't press them,
// because they would rightly end up with something else.
constexpr std::string_view deeds[] = {"PlayButtons/", "Play", "SuppliesNeeded/", "StarBox", "FreeCoins",
                                      "News/",        "Buy",  "TabBar/Team",     "Join",    "Join/",
                                      "Connect/",     "Yes",  "Settings"};

// Controls that lead away from the reward. Half of the players leave them alone.
constexpr std::string_view besides[] = {"Bars/",    "LeftIcons/", "RightIcons/", "LowerLeftIcons/", "LowerRightIcons/",
                                        "Gardener", "Areas/Chest"};

RewardStep Area(int area, int set, int supplies) {
    return {fmt::format("area {}, set {}", area + 1, set + 1),
            {"CurrentMatchThreeLevel=7", fmt::format("CurrentAreaIndex={}", area),
             fmt::format("CurrentTaskSetIndex={}", set), fmt::format("SuppliesCount={}", supplies)},
            {},
            0};
}

std::vector<brisklane::ControlReport> WhatCanBePressed(Game& game, bool staysAtHub) {
    auto controls = game.Screen().controls;
    std::erase_if(controls, [staysAtHub](const brisklane::ControlReport& one) {
        const auto isMeant = [&one](std::string_view name) { return IsNamed(one.path, name); };
        return std::ranges::any_of(deeds, isMeant) || (staysAtHub && std::ranges::any_of(besides, isMeant));
    });
    return controls;
}

// Mostly presses controls that have only just appeared, because that is when events overlap.
void Rush(Game& game, engine::Random dice, bool tells) {
    const bool staysAtHub = dice.Value() < 0.5f;
    std::set<std::string> before;
    for (int tap = 0; tap < taps; ++tap) {
        std::vector<brisklane::ControlReport> controls = WhatCanBePressed(game, staysAtHub);
        std::set<std::string> now;
        for (const brisklane::ControlReport& one : controls) now.insert(one.path);
        const auto isOld = [&before](const brisklane::ControlReport& one) { return before.contains(one.path); };
        if (dice.Value() < 0.7f && !std::ranges::all_of(controls, isOld)) std::erase_if(controls, isOld);
        before = std::move(now);
        if (!controls.empty()) {
            const auto& chosen = PickAny(dice, controls);
            if (tells) fmt::print(stderr, "{}\n", chosen.path);
            game.Try("tap " + chosen.at);
        }
        game.Do(pause);
    }
    game.Try("tap View/Back");  // leaves a finished area
}

brisklane::PlayerReport Play(const RewardStep& moment, int seed, bool isHasty, bool tells) {
    Game::Start start{.now = "2026-03-02T08:00:00Z", .seed = seed, .options = {"--age", "30"}};
    for (const std::string& item : moment.profile) start.options.insert(start.options.end(), {"--profile", item});
    Player player(
        {.hasFriends = false}, [&start](const std::string&) { return std::make_unique<Game>(start); }, 1);
    player.tells = tells;
    // Go back to the hub, because some popups lead to another screen and the next ones wait at the hub.
    const auto goHome = [](Game& game) {
        game.Try("tap TabBar/Home");
        game.Do("wait 3");
    };
    if (moment.levels > 0) {
        player.Visit(moment.levels);
        player.onVisit = goHome;
        player.Visit(0);
    }
    player.onVisit = [&](Game& game) {
        game.Do("until Home");
        for (const std::string& command : moment.commands) game.Do(command);
        if (isHasty) Rush(game, engine::Random(static_cast<std::uint32_t>(seed)), tells);
    };
    player.Visit(0);
    player.onVisit = goHome;
    player.Visit(0);
    return player.ledger.Last();
}

}  // namespace

const std::vector<RewardStep>& RewardSteps() {
    // All these players have enough supplies to finish their area and the next one.
    static const std::vector<RewardStep> all{
        Area(0, 0, 32),
        Area(0, 5, 24),
        Area(1, 5, 32),
        Area(2, 5, 42),
        Area(3, 5, 4),
        {"a season's end", {"CurrentMatchThreeLevel=15"}, {"pass-tier 6", "clock +2700000"}, 0},
        {"a tournament's end", {"CurrentMatchThreeLevel=31"}, {"clock +604800"}, 1}};
    return all;
}

std::string CompareHaste(const RewardStep& moment, int seed, bool tells) try {
    const brisklane::PlayerReport calm = Play(moment, seed, false, tells), hasty = Play(moment, seed, true, tells);
    const bool isSame = hasty.coins == calm.coins && hasty.supplies == calm.supplies && hasty.built == calm.built &&
                        hasty.lives == calm.lives && hasty.boosters == calm.boosters &&
                        std::abs(hasty.infiniteLives - calm.infiniteLives) < timeLost;
    return isSame ? ""
                  : fmt::format("{}, seed {}\n  calm:  {}\n  hasty: {}", moment.name, seed, engine::ToJson(calm),
                                engine::ToJson(hasty));
} catch (const engine::Exception& stuck) {
    return fmt::format("{}, seed {}: {}", moment.name, seed, stuck.what());
}

}  // namespace month
