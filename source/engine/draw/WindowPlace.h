#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Where the inside of a window lies, in the desktop's units from its upper left corner.
struct WindowPlace {
    int left = 0;
    int top = 0;
    int width = 0;
    int height = 0;
    bool operator==(const WindowPlace&) const = default;

    // The largest of this shape that the room holds, in its middle.
    static WindowPlace LargestIn(const WindowPlace& room, int width, int height);
    // The nearest place where all of it can be seen; smaller only when it has to be, and then in its shape.
    WindowPlace MovedInto(const WindowPlace& room) const;

    // "20 40 720 1280"; none for anything else.
    std::string Write() const;
    static std::optional<WindowPlace> Read(std::string_view text);
};

}  // namespace engine
