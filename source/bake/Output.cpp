#include "bake/Output.h"

#include <fstream>
#include <iterator>
#include <mutex>
#include <set>
#include <stdexcept>

#include "engine/core/Json.h"
#include "engine/scene/Markup.h"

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
    if (file.extension() == ".xml" || file.extension() == ".svg") engine::ParseMarkup(text, file.string());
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
