#include "engine/core/LetterCase.h"

#include <utility>

namespace engine {

namespace {

constexpr int toLower = 0x20;

// Adds `by` to the letters "A" to "Z" and "À" to "Þ". If `from` is 0x20, changes the lower-case letters instead.
std::string Move(std::string text, int from, int by) {
    constexpr int marked = 0xC3, sign = 0x97;  // skip "×" and "÷", which are between the letters
    int before = 0;
    for (char& letter : text) {
        const int byte = static_cast<unsigned char>(letter), capital = byte - from;
        const bool isMarked = before == marked && capital >= 0x80 && capital <= 0x9E && capital != sign;
        if (isMarked || (capital >= 'A' && capital <= 'Z')) letter = static_cast<char>(byte + by);
        before = byte;
    }
    return text;
}

}  // namespace

std::string ToLowerCase(std::string text) { return Move(std::move(text), 0, toLower); }
std::string ToUpperCase(std::string text) { return Move(std::move(text), toLower, -toLower); }

}  // namespace engine
