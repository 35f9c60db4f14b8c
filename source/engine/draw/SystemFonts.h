#pragma once

#include <optional>
#include <string>

namespace engine {

struct FontFile {
    std::string path;
    int index = 0;  // a file may contain several fonts
    bool coloured = false;
    bool operator==(const FontFile&) const = default;
};

// Returns the font that contains this character and best suits the game's own font, or std::nullopt if there is none.
// The first call reads the list of all fonts.
std::optional<FontFile> FindFontWith(char32_t letter);

}  // namespace engine
