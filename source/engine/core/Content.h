#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// The baked content that the game ships with. Paths have "/" and stay inside it: a path that would leave it
// is as good as missing.
class Content {
public:
    // What came with the program, unless another folder is set: the folder `content` beside it, or
    // `share/games/brisklane` of where it is installed. Below ~/.local, `share/brisklane` is the player's.
    static const std::filesystem::path& Root();
    static void SetRoot(std::filesystem::path root = BesideProgram());
    static bool Exists(std::string_view path);
    // The whole file, or std::nullopt if it is missing.
    static std::optional<std::string> Read(std::string_view path);
    // The text of a document by its path without the extension, such as "configs/TASK_CONFIG". The path may come from a
    // server or another player.
    static std::optional<std::string> Text(std::string_view path);
    static std::optional<std::filesystem::path> Locate(std::string_view path);

private:
    static std::filesystem::path BesideProgram();
};

}  // namespace engine
