/*
 * Derives the life of a simulated player from its number by hashing, so the same question gets the
 * same answer without stored state. Sessions() fixes when a player plays on a given day; the last
 * time played, the level, the stars won within a period and the requests for lives build on it.
 * Changing a label, a constant or a word list changes existing players.
 */
#include "server/simulation/Rival.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <fmt/core.h>

#include "server/framework/Time.h"
#include "server/framework/Tokens.h"

namespace server {
namespace {

constexpr int shortestClimbDays = 60, longestClimbDays = 400;
constexpr int mostSessions = 4;
// Four sessions that begin by 11:00 with gaps of three hours, plus less than an hour each, end
// before 21:00 UTC, so they stay within their day.
constexpr int hoursBetweenSessions = 3;
constexpr int restDayPercent = 15;
constexpr int mostStarsPerSession = 9;
constexpr int mostTrophies = 3;
constexpr int travellerPercent = 30;
constexpr int requestDayPercent = 60;

// Simulated players have names such as "Sleepy Hedgehog", which nobody takes for a person. The numbers of words have no
// common factor, so that all pairs are used.
constexpr std::array characters = {"Bouncy", "Brave",  "Busy",   "Chatty", "Cheeky", "Clever", "Cosy",   "Curious",
                                   "Dapper", "Dreamy", "Fluffy", "Gentle", "Golden", "Happy",  "Hungry", "Jolly",
                                   "Little", "Lucky",  "Merry",  "Nimble", "Polite", "Proud",  "Quick",  "Quiet",
                                   "Shy",    "Silver", "Sleepy", "Speedy", "Tiny",   "Wise",   "Witty"};
constexpr std::array animals = {"Badger",   "Bat",      "Beetle",    "Blackbird", "Bumblebee", "Butterfly", "Cricket",
                                "Cuckoo",   "Dormouse", "Dragonfly", "Duckling",  "Firefly",   "Frog",      "Goldfinch",
                                "Goose",    "Hamster",  "Hedgehog",  "Hen",       "Heron",     "Honeybee",  "Kitten",
                                "Ladybird", "Lizard",   "Magpie",    "Mole",      "Moth",      "Mouse",     "Newt",
                                "Otter",    "Owl",      "Piglet",    "Rabbit",    "Snail",     "Sparrow",   "Spider",
                                "Squirrel", "Stork",    "Tadpole",   "Toad",      "Tortoise",  "Woodpecker"};
constexpr std::array countries = {"DE", "US", "GB", "FR", "ES", "IT", "SE", "PL",
                                  "TR", "IN", "JP", "BR", "MX", "ID", "CA"};

// The mixing step of SplitMix64. It is reversible, so different values give different results.
std::uint64_t Mix(std::uint64_t value) {
    value += 0x9e3779b97f4a7c15;
    value = (value ^ (value >> 30)) * 0xbf58476d1ce4e5b9;
    value = (value ^ (value >> 27)) * 0x94d049bb133111eb;
    return value ^ (value >> 31);
}

}  // namespace

// Returns 0 to `count` - 1, so `count` must not be 0. The label keeps draws for different purposes
// apart, and swapping `one` and `two` gives another draw.
std::uint64_t Draw(std::string_view what, std::int64_t one, std::int64_t two, std::uint64_t count) {
    std::uint64_t state = 0;
    for (const char letter : what) state = Mix(state + static_cast<unsigned char>(letter));
    return Mix(Mix(state + static_cast<std::uint64_t>(one)) + static_cast<std::uint64_t>(two)) % count;
}

std::int64_t Rival::Draw(std::string_view what, std::int64_t turn, std::uint64_t count) const {
    return static_cast<std::int64_t>(server::Draw(what, number, turn, count));
}

std::string Rival::Id() const { return Digest(fmt::format("rival {}", number)).substr(0, 24); }

std::string Rival::Name() const {
    // With 31 and 41 words, names repeat after 1271 numbers. Number 20 gives 40, hence words 9 and
    // 40: "Dreamy Woodpecker".
    const auto pair = static_cast<std::size_t>(2 * number);
    return fmt::format("{} {}", characters[pair % characters.size()], animals[pair % animals.size()]);
}

std::string Rival::Country() const {
    return Draw("traveller", 0, 100) < travellerPercent ? "" : countries[Draw("country", 0, countries.size())];
}

// Returns one to four times in ascending order, or none on a rest day. LastPlayed() searches them
// by bisection, so the order matters.
std::vector<std::int64_t> Rival::Sessions(std::int64_t dayNumber) const {
    std::vector<std::int64_t> sessions;
    if (Draw("rest", dayNumber, 100) < restDayPercent) return sessions;
    const std::int64_t first = Draw("first hour", 0, 12) * hour;
    for (std::int64_t turn = 0; turn <= Draw("sittings", 0, mostSessions); ++turn)
        sessions.push_back(dayNumber * day + first + turn * hoursBetweenSessions * hour +
                           Draw("minute", dayNumber * mostSessions + turn, hour));
    return sessions;
}

// Goes back day by day past rest days and days whose sessions are all later than `now`. A session
// exactly at `now` counts.
std::int64_t Rival::LastPlayed(std::int64_t now) const {
    for (std::int64_t dayNumber = now / day;; --dayNumber) {
        const std::vector<std::int64_t> sessions = Sessions(dayNumber);
        const auto next = std::upper_bound(sessions.begin(), sessions.end(), now);
        if (next != sessions.begin()) return *std::prev(next);
    }
}

int Rival::Level(std::int64_t now, int levels) const {
    const std::int64_t length = (shortestClimbDays + Draw("life", 0, longestClimbDays - shortestClimbDays)) * day;
    // Age runs from 0 to just below 1 and then starts again, so a player falls back to level 1. It
    // uses the last session, so levels don't change between sessions.
    const double age = static_cast<double>((LastPlayed(now) + Draw("birth", 0, length)) % length) / length;
    const double reach = 0.3 + 0.01 * static_cast<double>(Draw("reach", 0, 100));  // some players give up early
    // The result can be `levels` + 1. With 100 levels, a reach of 0.5 and an age of 0.5, it is 1 +
    // 30 = 31.
    return 1 + std::min(levels, static_cast<int>(levels * reach * std::pow(age, 0.7)));
}

// Counts the levels below this one, at 1.5 to 3 stars each: level 11 at 2.25 gives 22, and level 1
// gives 0.
int Rival::StarsAt(int level) const {
    const double perLevel = 1.5 + 0.015 * static_cast<double>(Draw("skill", 0, 101));
    return static_cast<int>((level - 1) * perLevel);
}

int Rival::Trophies() const { return static_cast<int>(Draw("trophies", 0, mostTrophies + 1)); }

int Rival::StarsWithin(std::int64_t from, std::int64_t until) const {
    std::int64_t stars = 0;
    // Depends on `from`, so keep `from` fixed while a period runs: then the sum can't fall as
    // `until` advances.
    const std::int64_t most = 2 + Draw("zeal", from, mostStarsPerSession - 1);
    for (std::int64_t dayNumber = from / day; dayNumber <= until / day; ++dayNumber)
        for (const std::int64_t session : Sessions(dayNumber))
            if (session >= from && session < until) stars += Draw("stars", session, most);
    return static_cast<int>(stars);
}

std::int64_t Rival::LastLivesRequest(std::int64_t now) const {
    for (std::int64_t dayNumber = now / day;; --dayNumber) {
        const std::vector<std::int64_t> sessions = Sessions(dayNumber);
        // Only the first session of a day can ask, so there is at most one request per day.
        if (!sessions.empty() && sessions.front() <= now && Draw("asks", dayNumber, 100) < requestDayPercent)
            return sessions.front();
    }
}

}  // namespace server
