#include "bake/Output.h"

#include <algorithm>
#include <fmt/format.h>
#include <fstream>
#include <iterator>
#include <mutex>
#include <set>
#include <stdexcept>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"
#include "engine/scene/Markup.h"

namespace {

namespace files = std::filesystem;

std::mutex lock;
std::set<files::path> baked;

using Names = std::vector<std::string_view>;

void CollectIds(const engine::Markup& element, Names& ids) {
    if (const std::string* id = element.Find("id")) ids.push_back(*id);
    for (const engine::Markup& child : element.children) CollectIds(child, ids);
}

bool IsValidColor(std::string_view digits) {
    return (digits.size() == 3 || digits.size() == 4 || digits.size() == 6 || digits.size() == 8) &&
           digits.find_first_not_of("0123456789abcdefABCDEF") == digits.npos;
}

// Finds invalid colours such as "#fff00" and references such as "url(#godl)", which leave a shape black or empty.
void CheckDrawing(const engine::Markup& element, const Names& ids) {
    constexpr std::string_view checked[] = {"fill",   "stroke",      "stop-color",     "style",
                                            "href",   "xlink:href",  "clip-path",      "mask",
                                            "filter", "flood-color", "lighting-color", "color"};
    for (const auto& [attribute, value] : element.attributes) {
        if (std::ranges::count(checked, attribute) == 0) continue;
        const bool isLink = attribute.ends_with("href");
        for (std::size_t at = value.find('#'); at != value.npos; at = value.find('#', at + 1)) {
            if (isLink && at > 0) break;  // into another file
            const std::string name = value.substr(at + 1, value.find_first_of(" ;)'\"", at) - at - 1);
            const bool isColor = !isLink && (at == 0 || value[at - 1] == ' ' || value[at - 1] == ':');
            std::string error;
            if (isColor && !IsValidColor(name))
                error = fmt::format("#{} is no colour: it needs 3, 4, 6 or 8 hexadecimal digits", name);
            if (!isColor && std::ranges::count(ids, name) == 0)
                error = fmt::format("there is no id \"{}\"; {}", name, engine::Suggest(name, ids));
            if (!error.empty()) throw engine::MarkupError(element, attribute + ": " + error);
        }
    }
    for (const engine::Markup& child : element.children) CheckDrawing(child, ids);
}

}  // namespace

std::string ReadWholeFile(const files::path& file) {
    std::ifstream stream(file, std::ios::binary);
    if (!stream) throw std::runtime_error(file.string() + " can't be read");
    return {std::istreambuf_iterator<char>(stream), {}};
}

std::string ReadValidFile(const files::path& file) {
    std::string text = ReadWholeFile(file);
    if (file.extension() == ".xml") engine::ParseMarkup(text, file.string());
    if (file.extension() == ".svg") {
        const engine::Markup drawing = engine::ParseMarkup(text, file.string());
        Names ids;
        CollectIds(drawing, ids);
        CheckDrawing(drawing, ids);
    }
    if (file.extension() == ".json") engine::JsonSource(file.string(), text);
    return text;
}

void WriteIfChanged(const files::path& file, const std::string& bytes) {
    {
        const std::lock_guard guard(lock);
        baked.insert(file);
    }
    if (files::exists(file) && ReadWholeFile(file) == bytes) return;
    files::create_directories(file.parent_path());
    files::path fresh = file;
    fresh += ".new";
    std::ofstream stream(fresh, std::ios::binary);
    stream << bytes;
    stream.close();
    if (!stream) throw std::runtime_error(file.string() + " can't be written");
    files::rename(fresh, file);
}

bool IsBaked(const files::path& file) {
    const std::lock_guard guard(lock);
    return baked.contains(file);
}
