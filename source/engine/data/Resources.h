#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

// What the game ships with, by its path in the content without the extension: "configs/TASK_CONFIG". Keys may come
// from servers and other players: one that would leave the content is as good as missing.
class Resources {
public:
    static std::optional<std::string> Text(std::string_view path);
};

}  // namespace engine
