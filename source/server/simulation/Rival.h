#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace server {

// Returns a pseudo-random number below `count`, which is always the same for the same arguments.
std::uint64_t Draw(std::string_view what, std::int64_t one, std::int64_t two, std::uint64_t count);

// A simulated player. Everything about it is computed from its number and the time.
class Rival {
public:
    explicit Rival(int number) : number(number) {}

    std::string Id() const;
    std::string Name() const;     // the same for one in 1271 players
    std::string Country() const;  // empty if on the leaderboards of all countries

    // When it last started to play, at or before `now`.
    std::int64_t LastPlayed(std::int64_t now) const;
    // The level that it plays next: at most one more than there are. It starts from the first one every 60 to 400 days,
    // so that there are always players at all levels.
    int Level(std::int64_t now, int levels) const;
    int StarsAt(int level) const;  // after reaching this level
    int Trophies() const;          // the number of leagues that it wins once it has passed all levels
    int StarsWithin(std::int64_t from, std::int64_t until) const;
    static constexpr int averageStars = 33;  // of all simulated players, within a week
    std::int64_t LastLivesRequest(std::int64_t now) const;

private:
    std::int64_t Draw(std::string_view what, std::int64_t turn, std::uint64_t count) const;
    // The times on this day when it starts to play, in order. Empty on some days.
    std::vector<std::int64_t> Sessions(std::int64_t dayNumber) const;

    int number;
};

}  // namespace server
