#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace server {

// Returns a pseudo-random number below `count`, which is always the same for the same arguments.
std::uint64_t Draw(std::string_view what, std::int64_t one, std::int64_t two, std::uint64_t count);

// A simulated player. Everything about it is computed from its number and the time. After 60 to 400 days, another
// player takes its number and starts from the first level.
class Rival {
public:
    // With `knownSince`, the player who had the number at that time keeps it.
    explicit Rival(int number, std::optional<std::int64_t> knownSince = std::nullopt)
        : number(number), knownSince(knownSince) {}

    std::string Id() const;
    std::string Name(std::int64_t now) const;  // no other simulated player has the same name
    std::string Country() const;               // empty if on the leaderboards of all countries

    // When it last started to play, at or before `now`.
    std::int64_t LastPlayed(std::int64_t now) const;
    // The level that it plays next: at most one more than there are.
    int Level(std::int64_t now, int levels) const;
    int Stars(std::int64_t now, int levels) const;
    int StarsAt(std::int64_t now, int level) const;  // after reaching this level
    // The number of leagues that it has won. Always 0 before it has passed all levels.
    int Trophies(std::int64_t now, int levels) const;
    int StarsWithin(std::int64_t from, std::int64_t until) const;
    static constexpr int averageStars = 33;  // of all simulated players, within a week
    std::int64_t LastLivesRequest(std::int64_t now) const;
    // True if another player would have the number by now without `knownSince`.
    bool HasSuccessor(std::int64_t now) const { return Rival(number).Life(now) > Life(now); }

private:
    std::int64_t Draw(std::string_view what, std::int64_t turn, std::uint64_t count) const;
    // Increases when another player takes this number.
    std::int64_t Life(std::int64_t now) const;
    std::int64_t LifeLength() const;
    std::int64_t LifeStart(std::int64_t now) const;
    // The times on this day when it starts to play, in order. Empty on some days.
    std::vector<std::int64_t> Sessions(std::int64_t dayNumber) const;

    int number;
    std::optional<std::int64_t> knownSince;
};

}  // namespace server
