#include "bake/Output.h"

#include <fmt/format.h>
#include <fstream>
#include <iterator>
#include <mutex>
#include <pugixml.hpp>
#include <set>
#include <stdexcept>

#include "engine/core/Json.h"

namespace {

namespace files = std::filesystem;

std::mutex lock;
std::set<files::path> baked;

}  // namespace

std::string ReadWholeFile(const files::path& file) {
    std::ifstream stream(file, std::ios::binary);
    if (!stream) throw std::runtime_error(file.string() + " can't be read");
    return {std::istreambuf_iterator<char>(stream), {}};
}

std::string ReadValidFile(const files::path& file) {
    std::string text = ReadWholeFile(file);
    const auto fail = [&file](const std::string& error) { throw std::runtime_error(file.string() + ": " + error); };
    if (file.extension() == ".xml") {
        const pugi::xml_parse_result result = pugi::xml_document().load_string(text.c_str());
        if (!result) fail(fmt::format("{} at byte {}", result.description(), result.offset));
    } else if (file.extension() == ".json") {
        try {
            engine::ParseJson(text);
        } catch (const engine::JsonError& error) {
            fail(error.what());
        }
    }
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
