/*
 * Finds and reads files below one root folder, which is chosen at the first use unless SetRoot
 * comes earlier. Every lookup goes through Locate, which turns a relative path into a full one or
 * rejects it; Read, Text and Exists build on that.
 */
#include "engine/core/Content.h"

#include <fstream>
#include <iterator>

namespace engine {
namespace {

std::filesystem::path& TheRoot() {
    static std::filesystem::path root;
    return root;
}

}  // namespace

std::filesystem::path Content::DefaultRoot() {
    const std::filesystem::path folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    const std::filesystem::path installed = folder.parent_path() / "share/games/brisklane";
    // For a program in /usr/bin, `installed` is /usr/share/games/brisklane. It is used only if no
    // `content` lies beside the program; if neither exists, the result is still the path of that
    // `content`.
    return std::filesystem::exists(folder / "content") || !std::filesystem::exists(installed) ? folder / "content"
                                                                                              : installed;
}

void Content::SetRoot(std::filesystem::path root) { TheRoot() = std::move(root); }

const std::filesystem::path& Content::Root() {
    if (TheRoot().empty()) SetRoot();
    return TheRoot();
}

std::optional<std::filesystem::path> Content::Locate(std::string_view path) {
    const std::filesystem::path inside(path);
    // Joining an absolute path would replace the root instead of extending it.
    if (path.empty() || inside.is_absolute() || path.find('\\') != path.npos) return std::nullopt;
    // Compares whole steps: `a..b` passes, while `a/../b` is rejected although it stays inside.
    for (const auto& step : inside)
        if (step == "..") return std::nullopt;
    std::filesystem::path full = Root() / inside;
    std::error_code missing;
    if (!std::filesystem::exists(full, missing)) return std::nullopt;
    return full;
}

bool Content::Exists(std::string_view path) { return Locate(path).has_value(); }

std::optional<std::string> Content::Read(std::string_view path) {
    const auto full = Locate(path);
    // Locate also finds folders, which have no bytes to read.
    if (!full || !std::filesystem::is_regular_file(*full)) return std::nullopt;
    std::ifstream file(*full, std::ios::binary);
    if (!file) return std::nullopt;
    std::string bytes(std::filesystem::file_size(*full), '\0');
    file.read(bytes.data(), std::ssize(bytes));
    bytes.resize(static_cast<std::size_t>(file.gcount()));
    return bytes;
}

std::optional<std::string> Content::Text(std::string_view path) {
    for (const char* extension : {".json", ".txt", ".xml"})
        if (auto text = Read(std::string(path) + extension)) return text;
    return std::nullopt;
}

}  // namespace engine
