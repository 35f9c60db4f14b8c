#include "month/Player.h"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <fmt/core.h>

#include "engine/core/Json.h"

namespace month {

using engine::Value;

namespace {

// Controls that the player taps as soon as they appear, the most urgent first.
constexpr std::string_view urgentControls[] = {
    "ChooseProgression/Continue",
    "ChooseProgression/Server",
    "LevelGoals/Play",
    "AgeGate/Okay",
    "Terms/Accept",
    "PrivacyConsent/Yes",
    "NamePanel/Continue",
    "LeagueIntro/Enter",
    "JoinClan/Join",
    "TeamChest/Open",
    "Claim",
    "Done",
    "Collect",
    "Next",
    "Tap",
    "Unlock",
    "Skip",
    "Okay",
    "Confirmation/No",
    "Close",
    "OneAction/Action",
};

constexpr int levelsPerVisit = 3;
constexpr int morning = 8;
constexpr int evening = 19;
constexpr const char* firstDay = "2026-03-02T08:00:00Z";

// A control that the player taps at the hub when nothing is in the way, either once a visit or as long as it is there.
struct Chore {
    std::string_view control;
    bool once = true;
};
constexpr Chore chores[] = {
    {"Areas/Build", false}, {"NewArea"},        {"DailyGift"}, {"Inbox"},       {"Quest"},
    {"SeasonPass"},         {"StreetSaleIcon"}, {"PowerRush"}, {"FreeCoins"},   {"EnterLeague"},
    {"ClaimLeague"},        {"StarTournament"}, {"TeamChest"}, {"TabBar/Team"},
};

// Controls on the screen of the player's team, or of the teams to join.
constexpr std::string_view teamControls[] = {"View", "ClanInfo/Join", "Ask", "Help"};

constexpr int packsPerVisit = 3;
constexpr int starsPerBox = 20;
// `lookInterval` is the time between two looks at the screen, in seconds. After `maxQuietLooks` looks without a change,
// the player expects nothing more. `maxArrivalLooks` also counts looks, and `maxVisitSteps` counts levels and taps at
// the hub.
constexpr double lookInterval = 0.5;
constexpr int maxQuietLooks = 4;
constexpr int maxArrivalLooks = 400;
constexpr int maxVisitSteps = 200;  // usually up to 60, but more if the game dies often
constexpr int maxStarts = 10;       // after the game has died
// Percent of the goals. From the first value on, the player watches an ad to continue a lost level; from the second on,
// the player pays coins.
constexpr int adThreshold = 80;
constexpr int coinsThreshold = 92;

const VisibleElement* Find(const std::vector<VisibleElement>& elements, std::string_view name, bool control = true) {
    const auto found = std::ranges::find_if(
        elements, [&](const VisibleElement& one) { return one.isControl == control && IsNamed(one.path, name); });
    return found == elements.end() ? nullptr : &*found;
}

// Also reads prices, such as "1,500".
int ParseNumber(std::string text) {
    std::erase(text, ',');
    int number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

// Returns how many pieces the goals of a lost level still need.
int CountMissingPieces(const std::vector<VisibleElement>& elements) {
    int missing = 0;
    for (const VisibleElement& one : elements)
        if (IsNamed(one.path, "PreFailed/Frame/Goals/Goal/Count")) missing += ParseNumber(one.text);
    return missing;
}

// Returns the popup, icon or panel that contains a control.
std::string OccasionOf(const std::string& path) {
    for (const std::string_view group : {"Popups/", "Steady/", "Changing/", "Hub/", "CanvasGlobal/"})
        if (const auto at = path.find(group); at != path.npos) {
            const std::size_t from = at + group.size();
            return path.substr(from, path.find('/', from) - from);
        }
    return path.substr(0, path.find('/'));
}

}  // namespace

Player::Player(PlayerTraits traits, Starter start, std::uint32_t seed)
    : traits(traits), start(std::move(start)), random(seed) {
    Begin(firstDay);
}

void Player::Begin(const std::string& now) {
    game = start(now);
    if (onVisit) onVisit(*game);
}

void Player::PlayDay() {
    for (const int next : {evening, morning}) {
        Visit(levelsPerVisit);
        AdvanceClockTo(next);
    }
    ledger.EndDay();
}

void Player::Visit(int levels) {
    try {
        if (onVisit) onVisit(*game);
    } catch (const GameEnded&) {
        RestartGame();
    }
    doneChores.clear();
    levelsLeft = levels;
    packsLeft = packsPerVisit;
    for (int step = 0; step < maxVisitSteps; ++step) {
        try {
            if (Step() == Next::Leave) return;
        } catch (const GameEnded&) {
            RestartGame();
        }
    }
    GiveUp("the player does the same again and again");
}

Player::Next Player::Step() {
    if (Arrive() == Place::Level)
        PlayLevel();
    else if (!DoChore() && (levelsLeft <= 0 || !EnterLevel()))
        return Next::Leave;
    return Next::Continue;
}

void Player::RestartGame() {
    const brisklane::PlayerReport before = ledger.Last();
    continuesLevel = equipped = false;
    for (int starts = 1;; ++starts) {
        try {
            Begin(before.time.empty() ? firstDay : before.time);  // it may have died before the first report
            game->Try("until Home");
            RecordChanges();
            break;
        } catch (const GameEnded&) {
            if (starts == maxStarts) GiveUp("the game ends at every start");
        }
    }
    if (onCrash) onCrash(before, ledger.Last(), occasion);
}

// Deals with everything that appears until the player is on a board or at a quiet hub.
Player::Place Player::Arrive() {
    int quiet = 0;
    for (int step = 0; step < maxArrivalLooks; ++step) {
        if (React()) {
            quiet = 0;
        } else if (State() == "Playing") {
            return Place::Level;
        } else if (!Find(elements, "TabBar/Home")) {
            quiet = 0;
        } else if (++quiet > maxQuietLooks) {
            RecordChanges();
            continuesLevel = false;  // the player couldn't pay for continuing, and left the level
            return Place::Home;
        }
        game->Do(fmt::format("wait {}", lookInterval));
    }
    GiveUp("the player can't get back to the hub");
}

// Reacts to what the game asks or offers. Returns false if there is nothing to react to.
bool Player::React() {
    elements = game->Look();
    if (Find(elements, "OkayOff/Text", false)) {
        game->Do("drag 540,900 540,600");
        return true;
    }
    // A tutorial lets taps through only to the control that it explains.
    if (const VisibleElement* dark = Find(elements, "Tutorial/Layer"); dark && !Find(elements, "LevelGoals/Play")) {
        const auto other =
            std::ranges::find_if(elements, [&](const VisibleElement& one) { return one.isControl && &one != dark; });
        Tap(other == elements.end() ? *dark : *other);
        return true;
    }
    const bool isAd = Find(elements, "Advert/Close"), isVideo = Find(elements, "CrossPromo/Seconds", false);
    const VisibleElement* timer = Find(elements, "Advert/Timer", false);  // still missing when the ad opens
    // Wait for the end of an ad, because it pays only then.
    if (isVideo || (isAd && (!timer || timer->text.find("finished") == std::string::npos))) return true;
    if ((traits.pays && Buy()) || SelectBooster() || ReactToLoss()) return true;
    for (const std::string_view answer : urgentControls)
        if (const VisibleElement* control = Find(elements, answer)) {
            Tap(*control);
            return true;
        }
    return false;
}

// Continues a level that was nearly won. Otherwise tries it again if there are lives.
bool Player::ReactToLoss() {
    const brisklane::PlayerReport& player = ledger.Last();
    if (const VisibleElement* progress = Find(elements, "Standing/Progress/Text", false)) {
        // A single missing piece is worth it, even if it is the last of four jars of honey.
        const int done = CountMissingPieces(elements) == 1 ? 100 : ParseNumber(progress->text);
        const VisibleElement* coins = Find(elements, "Coins/Continue");
        const VisibleElement* ad = Find(elements, "Watch/One");
        if (coins) price = ParseNumber(coins->text);  // remember it while the shop covers the button
        const bool affordable = coins && (price <= player.coins || (traits.pays && packsLeft > 0));
        const VisibleElement* way = affordable && done >= coinsThreshold ? coins : done >= adThreshold ? ad : nullptr;
        if (way) {
            continuesLevel = true;
            Tap(*way);
            return true;
        }
    }
    if (const VisibleElement* retry = Find(elements, "LevelRetry/Retry"); retry && levelsLeft > 0) {
        const brisklane::PlayerReport now = game->Player();
        if (now.lives > 0 || now.infiniteLives > 0) {
            Tap(*retry);
            return true;
        }
    }
    return false;
}

// Buys the season pass. Also buys the smallest pack of coins if the player can't pay for continuing a level.
bool Player::Buy() {
    for (const std::string_view step : {"PremiumPass/Buy", "Activate"})
        if (const VisibleElement* button = Find(elements, step); button && doneChores.insert(step).second) {
            Tap(*button);
            return true;
        }
    const auto pack = std::ranges::find_if(elements, [](const VisibleElement& one) {
        return one.isControl && IsNamed(one.path, "InGameShop/") && one.text.find("$0.99") != one.text.npos;
    });
    if (pack == elements.end() || packsLeft == 0 || game->Player().coins >= price) return false;
    --packsLeft;
    Tap(*pack);
    return true;
}

bool Player::SelectBooster() {
    if (lossesInARow == 0 || equipped) return false;
    const auto booster = std::ranges::find_if(elements, [](const VisibleElement& one) {
        return one.isControl && IsNamed(one.path, "Choice/Boosters/") && ParseNumber(one.text) > 0;
    });
    if (booster == elements.end()) return false;
    equipped = true;
    Tap(*booster);
    return true;
}

// Uses a random tool on the first plain piece in the lower half of the board.
void Player::UseTool() {
    constexpr std::string_view tools[] = {"Shovel", "ClearRowLR", "ClearColTB", "MeteorShower"};
    elements = game->Look();
    const std::string_view wanted = PickAny(random, tools);
    const VisibleElement* tool = Find(elements, fmt::format("Boosters/{}", wanted));
    if (!tool || ParseNumber(tool->text) == 0) return;
    const std::vector<std::string> board = game->Do("board");
    for (std::size_t row = board.size() / 2; row < board.size(); ++row)
        if (const std::size_t col = board[row].find_first_of("012345"); col != std::string::npos) {
            Tap(*tool);
            game->Do(fmt::format("piece {},{}", col, row));
            game->Do("until settled");
            return;
        }
}

void Player::Tap(const VisibleElement& element) {
    const std::string next = OccasionOf(element.path);
    if (next.find("Reward") != next.npos) occasion = next;  // the player got the reward before its popup opened
    RecordChanges();
    occasion = next;
    ledger.today.areas += IsNamed(element.path, "AreaCompletedReward/Claim");
    if (verbose) fmt::print(stderr, "{} {} \"{}\"\n", ledger.Last().time, element.path, element.text);
    // Many controls have the same path, so use the price if there is one. Ignore a control that has just disappeared.
    game->Try("tap " + (element.text.starts_with('$') ? element.text : element.path));
}

bool Player::DoChore() {
    const VisibleElement* box = Find(elements, "StarBox");
    if (box && ParseNumber(box->text) >= starsPerBox) {
        Tap(*box);
        return true;
    }
    for (const Chore& chore : chores) {
        const VisibleElement* control = Find(elements, chore.control);
        if (!control || (!traits.hasFriends && chore.control == "TabBar/Team")) continue;
        if (chore.once && !doneChores.insert(chore.control).second) continue;
        Tap(*control);
        if (chore.control == "TabBar/Team") VisitTeam();
        return true;
    }
    return false;
}

void Player::VisitTeam() {
    for (const std::string_view task : teamControls) {
        game->Do("wait 1");
        elements = game->Look();
        if (const VisibleElement* control = Find(elements, task)) Tap(*control);
    }
    for (int look = 0; look < maxArrivalLooks && React(); ++look) game->Do("wait 1");
    game->Try("tap TabBar/Home");
}

bool Player::EnterLevel() {
    const brisklane::PlayerReport player = game->Player();
    const VisibleElement* play = Find(elements, "PlayButtons/");
    if (!play) {  // the player may be on another screen
        const VisibleElement* home = Find(elements, "TabBar/Home");
        if (!home || !doneChores.insert("TabBar/Home").second) return false;
        Tap(*home);
        return true;
    }
    if (player.lives == 0 && player.infiniteLives == 0) {
        ++ledger.today.outOfLives;
        return false;
    }
    Tap(*play);
    return true;
}

std::string Player::State() {
    std::vector<std::string> answer;
    try {
        answer = game->Do("level");
    } catch (const CommandError&) {
        return {};
    }
    const Value level = engine::ParseJson(answer.at(0));
    const Value* state = level.As<Value::Map>()->Find("state");
    return *state->As<std::string>();
}

void Player::PlayLevel() {
    RecordChanges();
    if (lossesInARow > 0 && !continuesLevel) UseTool();
    occasion = "Level";
    game->Do(fmt::format("play {}", random.Next() % 1000000));
    const bool won = State() != "PreFailed";
    const bool isNewTry = !std::exchange(continuesLevel, false);
    ledger.today.tried += isNewTry;
    levelsLeft -= isNewTry;
    ledger.today.won += won;
    lossesInARow = won ? 0 : lossesInARow + isNewTry;
    equipped = false;
    ledger.today.longestLosingStreak = std::max(ledger.today.longestLosingStreak, lossesInARow);
    if (verbose) fmt::print(stderr, "{} level {} {}\n", ledger.Last().time, ledger.Last().level, won ? "won" : "lost");
}

void Player::RecordChanges() {
    try {
        const int before = ledger.Last().coins;
        ledger.Record(occasion, game->Player());
        if (verbose && before != ledger.Last().coins)
            fmt::print(stderr, "{} {}: coins changed by {}\n", ledger.Last().time, occasion,
                       ledger.Last().coins - before);
    } catch (const CommandError&) {  // there is no profile yet
    }
}

void Player::AdvanceClockTo(int hour) {
    const std::string now = game->Player().time;
    int hours = 0, minutes = 0, seconds = 0;
    if (std::sscanf(now.c_str() + now.find('T'), "T%d:%d:%d", &hours, &minutes, &seconds) != 3)
        GiveUp("can't read the game's time");
    const int left = hour * 3600 - (hours * 3600 + minutes * 60 + seconds);
    game->Do(fmt::format("clock +{}", left > 0 ? left : left + 24 * 3600));
}

void Player::Save() {
    game->Do("pause");
    game->Do("resume");
}

void Player::GiveUp(const std::string& problem) {
    std::string seen = problem + " at " + ledger.Last().time + ":";
    for (const VisibleElement& one : elements)
        seen += fmt::format("\n{} {}: {}", one.isControl ? '*' : ' ', one.path, one.text);
    throw engine::Exception(seen);
}

}  // namespace month
