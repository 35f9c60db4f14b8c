#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// The baked content that ships with the game. Paths use "/". A path that leads out of the content folder counts as
// missing.
class Content {
public:
    // By default, `content` next to the program, or `share/games/brisklane` if the game is installed.
    // (`share/brisklane` is the player's data folder if the game is installed in ~/.local.)
    static const std::filesystem::path& Root();
    static void SetRoot(std::filesystem::path root = DefaultRoot());
    static bool Exists(std::string_view path);
    static std::optional<std::string> Read(std::string_view path);
    // Returns the text of `path` with the extension .json, .txt or .xml. The path may come from a server or another
    // player.
    static std::optional<std::string> Text(std::string_view path);
    static std::optional<std::filesystem::path> Locate(std::string_view path);

private:
    static std::filesystem::path DefaultRoot();
};

}  // namespace engine
