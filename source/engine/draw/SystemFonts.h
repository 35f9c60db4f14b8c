#pragma once

#include <optional>
#include <string>

namespace engine {

// A font of this machine.
struct FontFile {
    std::string path;
    int index = 0;  // a file may hold several
    bool coloured = false;
    bool operator==(const FontFile&) const = default;
};

// The font that suits the game's own best among those that have the letter; none when no font has it. The first call
// reads the list of all fonts.
std::optional<FontFile> FindFontWith(char32_t letter);

}  // namespace engine
