#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

// The position and size of a window without its borders, in the desktop's units from its upper left corner
struct WindowBounds {
    int left = 0;
    int top = 0;
    int width = 0;
    int height = 0;
    bool operator==(const WindowBounds&) const = default;

    // Returns the largest area of this shape in the middle of `area`.
    static WindowBounds LargestIn(const WindowBounds& area, int width, int height);
    // Returns the nearest place at which the whole window is visible. Shrinks the window only if needed, and keeps its
    // shape.
    WindowBounds MovedInto(const WindowBounds& area) const;
    // Returns bounds of this size with the same centre.
    WindowBounds Resized(int newWidth, int newHeight) const;

    // Writes a text such as "20 40 720 1280". Read returns std::nullopt if a text is invalid.
    std::string Write() const;
    static std::optional<WindowBounds> Read(std::string_view text);
};

}  // namespace engine
