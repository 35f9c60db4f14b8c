#include "bake/Output.h"

#include <fstream>
#include <iterator>
#include <set>
#include <stdexcept>
#include <unistd.h>

namespace {

namespace files = std::filesystem;

std::set<files::path> baked;

}  // namespace

std::string ReadWholeFile(const files::path& file) {
    std::ifstream stream(file, std::ios::binary);
    if (!stream) throw std::runtime_error(file.string() + " can't be read");
    return {std::istreambuf_iterator<char>(stream), {}};
}

void WriteIfChanged(const files::path& file, const std::string& bytes) {
    baked.insert(file);
    if (files::exists(file) && ReadWholeFile(file) == bytes) return;
    files::create_directories(file.parent_path());
    files::path fresh = file;
    fresh += "." + std::to_string(getpid()) + ".new";
    std::ofstream stream(fresh, std::ios::binary);
    stream << bytes;
    stream.close();
    if (!stream) throw std::runtime_error(file.string() + " can't be written");
    files::rename(fresh, file);
}

bool IsBaked(const files::path& file) { return baked.contains(file); }
