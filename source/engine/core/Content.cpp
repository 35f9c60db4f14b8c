#include "engine/core/Content.h"

#include <fstream>
#include <iterator>

namespace engine {
namespace {

std::filesystem::path root = "build/content";

}  // namespace

void Content::SetRoot(std::filesystem::path place) { root = std::move(place); }
const std::filesystem::path& Content::Root() { return root; }

std::optional<std::filesystem::path> Content::Locate(std::string_view path) {
    const std::filesystem::path inside(path);
    if (path.empty() || inside.is_absolute() || path.find('\\') != path.npos) return std::nullopt;
    for (const auto& step : inside)
        if (step == "..") return std::nullopt;
    std::filesystem::path full = root / inside;
    std::error_code missing;
    if (!std::filesystem::exists(full, missing)) return std::nullopt;
    return full;
}

bool Content::Exists(std::string_view path) { return Locate(path).has_value(); }

std::optional<std::string> Content::Read(std::string_view path) {
    const auto full = Locate(path);
    if (!full || !std::filesystem::is_regular_file(*full)) return std::nullopt;
    std::ifstream file(*full, std::ios::binary);
    if (!file) return std::nullopt;
    return std::string(std::istreambuf_iterator<char>(file), {});
}

}  // namespace engine
