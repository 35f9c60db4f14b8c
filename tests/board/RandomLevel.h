#pragma once

#include <string>

#include "engine/core/Random.h"

namespace brisklane {

// Writes random level texts: normal, impossible and invalid ones, and some that try to break the game.
class RandomLevel {
public:
    explicit RandomLevel(engine::Random& random) : random(random) {}
    std::string Write();

private:
    bool Chance(int percent) { return random.Range(0, 100) < percent; }
    template <std::size_t Count>
    std::string Any(const char* const (&list)[Count]) {
        return list[random.Range(0, static_cast<int>(Count))];
    }
    int Col() { return random.Range(0, cols); }
    int Row() { return random.Range(0, rows); }
    // A cell of the board, or sometimes one outside it.
    std::string Place();
    std::string Pair(char separator);
    std::string Goals();
    std::string Features();
    std::string Square();
    std::string Piece();
    void Damage(std::string& text);

    engine::Random& random;
    int cols = 0;
    int rows = 0;
    // Most levels have few obstacles and special pieces, but some are full of them.
    int obstacles = 0;
    int ownPieces = 0;
};

}  // namespace brisklane
