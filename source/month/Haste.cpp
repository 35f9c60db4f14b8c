#include "month/Haste.h"

#include <algorithm>
#include <fmt/core.h>
#include <set>

#include "engine/core/Json.h"
#include "engine/data/TemporaryFolder.h"
#include "month/Player.h"

namespace month {

namespace {

constexpr int taps = 1600;
constexpr const char* pause = "wait 0.05";
constexpr int timeTolerance = 900;  // seconds of infinite lives that may pass during the taps

// Controls that cost something, draw at random, leave the hub for good or offer extras. Hasty players don't press them,
// because they would rightly end up with something else.
constexpr std::string_view excludedControls[] = {"PlayButtons/", "Play", "SuppliesNeeded/", "StarBox", "FreeCoins",
                                                 "News/",        "Buy",  "TabBar/Team",     "Join",    "Join/",
                                                 "Connect/",     "Yes",  "Settings"};

// Controls that lead away from the reward. Half of the players leave them alone.
constexpr std::string_view distractions[] = {"Bars/", "LeftIcons/", "RightIcons/", "Gardener", "Areas/Chest"};

RewardSituation Area(int area, int set, int supplies) {
    return {fmt::format("area {}, set {}", area + 1, set + 1),
            {"CurrentMatchThreeLevel=7", fmt::format("CurrentAreaIndex={}", area),
             fmt::format("CurrentTaskSetIndex={}", set), fmt::format("SuppliesCount={}", supplies)},
            {},
            0};
}

std::vector<brisklane::ControlReport> FindUsableControls(Game& game, bool staysAtHub) {
    auto controls = game.Screen().controls;
    std::erase_if(controls, [staysAtHub](const brisklane::ControlReport& one) {
        const auto isMeant = [&one](std::string_view name) { return IsNamed(one.path, name); };
        return std::ranges::any_of(excludedControls, isMeant) ||
               (staysAtHub && std::ranges::any_of(distractions, isMeant));
    });
    return controls;
}

// Mostly presses controls that have only just appeared, because that is when events overlap.
void Rush(Game& game, engine::Random random, bool verbose) {
    const bool staysAtHub = random.Value() < 0.5f;
    std::set<std::string> before;
    for (int tap = 0; tap < taps; ++tap) {
        std::vector<brisklane::ControlReport> controls = FindUsableControls(game, staysAtHub);
        std::set<std::string> now;
        for (const brisklane::ControlReport& one : controls) now.insert(one.path);
        const auto isOld = [&before](const brisklane::ControlReport& one) { return before.contains(one.path); };
        if (random.Value() < 0.7f && !std::ranges::all_of(controls, isOld)) std::erase_if(controls, isOld);
        before = std::move(now);
        if (!controls.empty()) {
            const auto& chosen = PickAny(random, controls);
            if (verbose) fmt::print(stderr, "{}\n", chosen.path);
            game.Try("tap " + chosen.at);
        }
        game.Do(pause);
    }
    game.Try("tap View/Back");  // leaves a finished area
}

brisklane::PlayerReport Play(const RewardSituation& situation, int seed, bool isHasty, bool verbose) {
    const engine::TemporaryFolder folder;  // a killed game can't delete its own
    Game::Start start{.data = folder.path, .now = "2026-03-02T08:00:00Z", .seed = seed, .options = {"--age", "30"}};
    for (const std::string& item : situation.profile) start.options.insert(start.options.end(), {"--profile", item});
    Player player(
        {.hasFriends = false}, [&start](const std::string&) { return std::make_unique<Game>(start); }, 1);
    player.verbose = verbose;
    // Go back to the hub, because some popups lead to another screen and the next ones wait at the hub.
    const auto goHome = [](Game& game) {
        game.Try("tap TabBar/Home");
        game.Do("wait 3");
    };
    if (situation.levels > 0) {
        player.Visit(situation.levels);
        player.onVisit = goHome;
        player.Visit(0);
    }
    player.onVisit = [&](Game& game) {
        game.Do("until Home");
        for (const std::string& command : situation.commands) game.Do(command);
        if (isHasty) Rush(game, engine::Random(static_cast<std::uint32_t>(seed)), verbose);
    };
    player.Visit(0);
    player.onVisit = goHome;
    player.Visit(0);
    return player.ledger.Last();
}

}  // namespace

const std::vector<RewardSituation>& RewardSituations() {
    // All these players have enough supplies to finish their area and the next one.
    static const std::vector<RewardSituation> all{
        Area(0, 0, 32),
        Area(0, 5, 24),
        Area(1, 5, 32),
        Area(2, 5, 42),
        Area(3, 5, 4),
        {"a season's end", {"CurrentMatchThreeLevel=15"}, {"pass-tier 6", "clock +2700000"}, 0},
        {"a tournament's end", {"CurrentMatchThreeLevel=31"}, {"clock +604800"}, 1}};
    return all;
}

std::string CompareHaste(const RewardSituation& situation, int seed, bool verbose) try {
    const brisklane::PlayerReport calm = Play(situation, seed, false, verbose),
                                  hasty = Play(situation, seed, true, verbose);
    const bool isSame = hasty.coins == calm.coins && hasty.supplies == calm.supplies && hasty.built == calm.built &&
                        hasty.lives == calm.lives && hasty.boosters == calm.boosters &&
                        std::abs(hasty.infiniteLives - calm.infiniteLives) < timeTolerance;
    return isSame ? ""
                  : fmt::format("{}, seed {}\n  calm:  {}\n  hasty: {}", situation.name, seed, engine::ToJson(calm),
                                engine::ToJson(hasty));
} catch (const engine::Exception& stuck) {
    return fmt::format("{}, seed {}: {}", situation.name, seed, stuck.what());
}

}  // namespace month
