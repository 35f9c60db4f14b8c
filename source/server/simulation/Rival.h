#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace server {

// A number that looks random and is always the same for the same arguments; below `count`.
std::uint64_t Draw(std::string_view what, std::int64_t one, std::int64_t two, std::uint64_t count);

// A simulated player. Everything about it follows from its number and the clock, so nothing runs while nobody asks.
// When it has played as long as it ever will, somebody else takes its place and begins anew.
class Rival {
public:
    explicit Rival(int number) : number(number) {}

    std::string Id() const;
    std::string Name(std::int64_t now) const;
    std::string Country() const;  // empty: at home in every country's board

    // When it last sat down to play, at or before this moment.
    std::int64_t LastPlayed(std::int64_t now) const;
    // The level that it plays next; at most one more than there are.
    int Level(std::int64_t now, int levels) const;
    int Stars(std::int64_t now, int levels) const;
    int StarsAt(std::int64_t now, int level) const;  // in the life of that moment
    // Leagues that it has won: none before it has passed all levels.
    int Trophies(std::int64_t now, int levels) const;
    int StarsWithin(std::int64_t from, std::int64_t until) const;
    // When it last asked its team for lives.
    std::int64_t LastAskedForLives(std::int64_t now) const;

private:
    std::int64_t Draw(std::string_view what, std::int64_t turn, std::uint64_t count) const;
    // Who sits in its place: the first, the second ...
    std::int64_t Life(std::int64_t now) const;
    std::int64_t LifeLength() const;
    std::int64_t LifeBegun(std::int64_t now) const;
    // The moments of a day at which it sits down to play, in order; none on some days.
    std::vector<std::int64_t> Sittings(std::int64_t dayNumber) const;

    int number;
};

}  // namespace server
