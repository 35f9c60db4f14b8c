/*
 * Tests whether a game can still be played after a session of random commands: PatientPlayer must
 * then get home, find music there and enter a level. ProblemOf runs such a session in a new Game
 * made from `start`, and turns the outcome into a text that is empty if nothing went wrong. In the
 * first run, Do records the commands in `script`. If that run ends with a problem, Shorten replays
 * parts of the script through ProblemOf, and keeps those that end in the same text. So these texts
 * are compared as well as printed.
 */
#include "month/RandomPlayer.h"

#include <algorithm>
#include <fmt/ranges.h>
#include <map>

#include "engine/core/Json.h"

namespace month {

using brisklane::ControlReport;
using brisklane::ScreenReport;

namespace {

constexpr int minActions = 10;
constexpr int maxActions = 50;
constexpr int maxStepsHome = 90;  // steps of the patient player
constexpr int maxReplays = 150;   // to find a shorter script
constexpr std::string_view quitControl = "QuitConfirmation/Yes";

constexpr const char* levels[] = {"1", "3", "8", "14", "21", "33", "47", "70"};
// Mostly short pauses, because most errors happen while something appears or disappears.
constexpr const char* pauses[] = {"0.02", "0.05", "0.1", "0.15", "0.2", "0.3", "0.5", "1", "2"};
constexpr const char* sleeps[] = {"60", "1800", "7200", "90000", "260000"};
// "up" fills two of the five places, so that a lost connection tends to come back during the
// session.
constexpr const char* lines[] = {"up", "up", "offline", "500", "slow:0.3"};
constexpr const char* purchases[] = {"bought", "failed", "cancelled", "deferred"};

// Controls that the patient player presses, the most urgent first.
constexpr std::string_view urgentControls[] = {
    "Tutorial/Skip",
    "AgeGate/Okay",
    "Terms/Accept",
    "PrivacyConsent/Yes",
    "NamePanel/Continue",
    "QuitConfirmation/Close",
    "Offer/Close",
    "Confirmation/No",
    "OneActionImage/Action",
    "Warning/Quit",
    "MenuPause/Quit",
    "Claim",
    "Done",
    "Collect",
    "Continue",
    "Next",
    "Tap",
    "Unlock",
    "Skip",
    "Okay",
    "Close",
    "Pause",
    "TabBar/Home",
};

// Finds its way by looking at the screen and tapping the control with the lowest cost, which rises
// with each tap. So it prefers the usual way out, but turns to other controls when that one
// doesn't help.
class PatientPlayer {
public:
    using Act = std::function<void(const std::string& command)>;
    // The caller's `act` decides what happens to a command: in a random session it is recorded in
    // the script, in the final check it is only carried out.
    PatientPlayer(Game& game, Act act) : game(game), act(std::move(act)) {}

    // Returns what is wrong, or an empty text.
    std::string Play() {
        // Undo what the session may have left behind: a game in the background, a lost connection
        // or a store that refuses purchases. Otherwise the check would blame the game for them.
        for (const char* command : {"resume", "services up", "reply store bought"}) game.Try(command);
        const auto isHome = [](const ScreenReport& now) { return now.level.empty() && FindPlay(now); };
        if (!Reach(isHome)) return DescribeStuck("home");
        game.Do("wait 3");
        // If an ad has appeared, close it first: there is no music during ads.
        if (!Reach([&](const ScreenReport& now) { return isHome(now) && !now.music.empty(); }))
            return "no music at the hub";
        game.Do("clock +10800");  // time to get new lives
        return BeginLevel() ? "" : DescribeStuck("into a level");
    }
    // Setting `startsLevel` changes how Reach and Rank behave: the hub is no longer a place to
    // wait, and the play button becomes the cheapest control. The time scale must be above zero,
    // so a level that stands still doesn't count yet.
    bool BeginLevel() {
        startsLevel = true;
        return Reach([](const ScreenReport& now) { return now.level == "Playing" && now.timeScale > 0; });
    }

private:
    // The result points into `now.controls`, so it is valid only until that report is replaced.
    static const ControlReport* Find(const ScreenReport& now, std::string_view name) {
        const auto found =
            std::ranges::find_if(now.controls, [&](const ControlReport& one) { return IsNamed(one.path, name); });
        return found == now.controls.end() ? nullptr : &*found;
    }
    static const ControlReport* FindPlay(const ScreenReport& now) { return Find(now, "PlayButtons/"); }

    // Each step takes a new look, tests the goal, does at most one thing and waits. On failure,
    // `screen` keeps the last look for DescribeStuck.
    template <class Goal>
    bool Reach(Goal isReached) {
        for (int step = 0; step < maxStepsHome; ++step) {
            screen = game.Screen();
            if (isReached(screen)) return true;
            // Tutorials on the board can't be left before their end.
            const bool isTutorial = screen.level == "Playing" && screen.popup.empty() && !Find(screen, "Pause");
            if (!startsLevel && FindPlay(screen)) {
                // Wait at the hub for the music.
            } else if (isTutorial) {
                act("play");
            } else if (const ControlReport* way = Choose()) {
                // Count the tap before doing it, because `act` throws if the game ends.
                ++tried[way->path];
                act("tap " + way->at);
            } else if (step % 5 == 4) {
                // Choose finds nothing only if the screen has no controls. Then wait for four
                // steps before going back, as something may still be appearing.
                act("back");
            }
            act("wait 1");
        }
        return false;
    }

    // Each earlier tap adds 10 to the rank. "Claim" has rank 11, so after one tap it costs 21 and
    // loses to an untouched "Close" with 20. With equal costs, the control that the screen reports
    // first wins.
    const ControlReport* Choose() const {
        const ControlReport* best = nullptr;
        int least = 0;
        for (const ControlReport& one : screen.controls) {
            const auto times = tried.find(one.path);
            const int cost = Rank(one) + (times == tried.end() ? 0 : times->second * 10);
            if (best && cost >= least) continue;
            best = &one;
            least = cost;
        }
        return best;
    }

    // `one` must be an element of `screen.controls`, not a copy, because it is compared with the
    // play button by address.
    int Rank(const ControlReport& one) const {
        constexpr int others = 40;
        if (startsLevel && (IsNamed(one.path, "LevelGoals/Play") || &one == FindPlay(screen))) return 0;
        const auto way =
            std::ranges::find_if(urgentControls, [&](std::string_view name) { return IsNamed(one.path, name); });
        // The rank is the position in the list, at present 0 to 22. With 40 for the others, a
        // listed control is still preferred after one tap (at most 32), but may lose to an
        // unlisted one after two.
        return way == std::end(urgentControls) ? others : static_cast<int>(way - std::begin(urgentControls));
    }

    // Shorten recognizes a problem by this text, so it must not contain anything that differs
    // between replays, such as a number of steps.
    std::string DescribeStuck(std::string_view goal) const {
        return fmt::format("can't get {} from {} {}", goal, screen.popup, screen.level);
    }

    Game& game;
    const Act act;
    ScreenReport screen;
    // Taps by control path. They are kept from one goal to the next, so a control that was tapped
    // often on the way home stays expensive.
    std::map<std::string, int> tried;
    bool startsLevel = false;
};

}  // namespace

// All choices come from one random sequence. An additional draw here or in the session shifts
// those after it, and the same seed then plays another session.
RandomPlayer::RandomPlayer(int seed) : random(static_cast<std::uint32_t>(seed)) {
    start = {.now = fmt::format("2026-03-{:02}T{:02}:50:00Z", random.Range(1, 29), random.Range(0, 24)), .seed = seed};
    if (random.Value() < 0.85f)  // skip the first tutorials
        start.options = {"--age", "30", "--profile", fmt::format("CurrentMatchThreeLevel={}", PickAny(random, levels))};
}

// Call it once per object: `script` is never emptied, so a second session would be added to the
// first.
std::optional<DeadEnd> RandomPlayer::Play() {
    const std::string problem = ProblemOf([this](Game& game) {
        Do(game, "wait 5");
        // Many sessions start on the board, so that the random actions also happen there. If no
        // level is reached, the session goes on from wherever the player is.
        if (random.Value() < 0.6f)
            PatientPlayer(game, [&](const std::string& command) { Do(game, command); }).BeginLevel();
        for (int actions = random.Range(minActions, maxActions); actions > 0; --actions) DoRandomAction(game);
    });
    if (problem.empty()) return std::nullopt;
    return DeadEnd{problem, fmt::format("--now {} --seed {} {}", start.now, start.seed, fmt::join(start.options, " ")),
                   Shorten(problem)};
}

std::string RandomPlayer::ProblemOf(const std::function<void(Game&)>& session) const {
    Game game(start);
    // The session and the patient player share one handler, so a crash gives the same text
    // wherever it happens.
    try {
        session(game);
        const auto act = [&](const std::string& command) {
            if (verbose) fmt::print(stderr, "{}, home: {}\n", start.seed, command);
            game.Try(command);
        };
        // These commands don't go into `script`: after each replay, the patient player finds its
        // own way again.
        std::string problem = PatientPlayer(game, act).Play();
        game.Quit();  // a killed game wouldn't delete its data folder
        return problem;
    } catch (const GameEnded&) {
        return game.HasCrashed() ? "the game has crashed" : "";  // otherwise it has quit
    }
}

// Records the command before trying it, so that the script includes the one that ends the game.
void RandomPlayer::Do(Game& game, std::string command) {
    script.push_back(std::move(command));
    if (verbose) fmt::print(stderr, "{}: {}\n", start.seed, script.back());
    game.Try(script.back());
}

std::string RandomPlayer::RandomPoint() { return fmt::format("{},{}", random.Range(0, 1080), random.Range(0, 1920)); }

// Returns a point near the left or right edge, next to any popup.
std::string RandomPlayer::RandomPointNearEdge() {
    // The first factor is 0 or 1, which puts the point at x = 10 or x = 1070.
    return fmt::format("{},{}", random.Range(0, 2) * 1060 + 10, random.Range(300, 1500));
}

// The limits add up: 55% of the actions tap a control, the next 8% tap near an edge, and so on.
// Without controls, the first share falls to the taps near an edge, which then get 63%.
void RandomPlayer::DoRandomAction(Game& game) {
    ScreenReport screen = game.Screen();
    // A tap on this control could end the session early, and a game that has quit counts as no
    // problem.
    std::erase_if(screen.controls, [](const ControlReport& one) { return IsNamed(one.path, quitControl); });
    const float choice = random.Value();
    if (choice < 0.55f && !screen.controls.empty()) {
        const std::string at = PickAny(random, screen.controls).at;
        Do(game, "tap " + at);
        // Sometimes tap the same point again after a pause, even if the control has gone and
        // something else is there now.
        if (random.Value() < 0.2f) {
            Do(game, fmt::format("wait {}", PickAny(random, pauses)));
            Do(game, "tap " + at);
        }
    } else if (choice < 0.63f) {
        Do(game, "tap " + RandomPointNearEdge());
    } else if (choice < 0.68f) {
        Do(game, "tap " + RandomPoint());
    } else if (choice < 0.74f) {
        Do(game, fmt::format("drag {} {}", RandomPoint(), RandomPoint()));
    } else if (choice < 0.84f) {
        Do(game, "back");
    } else if (choice < 0.86f) {
        // Here the time passes while the game is in the background; the "clock" command below
        // changes it while the game runs.
        Do(game, "pause");
        Do(game, fmt::format("wait {}", PickAny(random, sleeps)));
        Do(game, "resume");
    } else if (choice < 0.9f) {
        Do(game, fmt::format("clock +{}", PickAny(random, sleeps)));
    } else if (choice < 0.93f) {
        Do(game, fmt::format("services {}", PickAny(random, lines)));
    } else if (choice < 0.95f) {
        Do(game, fmt::format("reply store {}", PickAny(random, purchases)));
    } else if (screen.level == "Playing") {
        Do(game, fmt::format("play {}", random.Range(1, 1000)));
    }
    Do(game, fmt::format("wait {}", PickAny(random, pauses)));
}

// Removes commands that don't matter for the problem: first half of them at a time, then smaller and smaller parts.
std::vector<std::string> RandomPlayer::Shorten(const std::string& problem) {
    std::vector<std::string> shortest = script;
    int replays = 0;
    // With 8 commands, parts of 4, 2 and then 1 are left out. The limit of replays counts for all
    // sizes together, as each replay plays a whole game.
    for (std::size_t part = shortest.size() / 2; part > 0; part /= 2)
        for (std::size_t from = 0; from < shortest.size() && replays < maxReplays;) {
            std::vector<std::string> shorter = shortest;
            const auto begin = shorter.begin() + static_cast<std::ptrdiff_t>(from);
            // The last part may be shorter than the others.
            shorter.erase(begin, begin + static_cast<std::ptrdiff_t>(std::min(part, shorter.size() - from)));
            ++replays;
            // Use Try instead of Do, which would add the replayed commands to `script`.
            const std::string same = ProblemOf([&shorter](Game& game) {
                for (const std::string& command : shorter) game.Try(command);
            });
            // After a success, `from` stays, because the commands behind the removed part have
            // moved up to it. Otherwise that part is needed, and the next one follows.
            if (same == problem)
                shortest = std::move(shorter);
            else
                from += part;
        }
    return shortest;
}

}  // namespace month
