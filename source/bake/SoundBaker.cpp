#include "bake/SoundBaker.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <fstream>
#include <map>
#include <stdexcept>
#include <string>
#include <unistd.h>
#include <vector>

#include "bake/SoundRecipes.h"
#include "engine/core/InParallel.h"

namespace {

// Raise it whenever the synthesiser makes something else of the same recipe.
constexpr int synthesizerVersion = 1;

using Hashes = std::map<std::string, std::string>;

std::string Hash(const std::string& text) {
    std::uint64_t hash = 14695981039346656037ull + synthesizerVersion;
    for (char c : text) hash = (hash ^ static_cast<unsigned char>(c)) * 1099511628211ull;
    return std::to_string(hash);
}

Hashes ReadHashes(const std::filesystem::path& file) {
    Hashes hashes;
    std::ifstream stream(file);
    for (std::string name, hash; stream >> name >> hash;) hashes[name] = hash;
    return hashes;
}

// Other builds of this checkout may bake at the same time: a file appears whole or not at all.
void WriteWhole(const std::filesystem::path& file, const std::string& bytes) {
    std::filesystem::path fresh = file;
    fresh += "." + std::to_string(getpid()) + ".new";
    std::ofstream stream(fresh, std::ios::binary);
    stream.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    stream.close();
    if (!stream) throw std::runtime_error("cannot write " + file.string());
    std::filesystem::rename(fresh, file);
}

std::string Wave16(const Track& track) {
    std::string bytes;
    bytes.reserve(44 + track.size() * 4);
    auto number = [&](std::uint32_t value, int size) {
        for (int i = 0; i < size; i++) bytes += static_cast<char>(value >> (8 * i));
    };
    auto dataSize = static_cast<std::uint32_t>(track.size() * 4);
    bytes += "RIFF";
    number(36 + dataSize, 4);
    bytes += "WAVEfmt ";
    number(16, 4);
    number(1, 2);  // plain samples
    number(2, 2);  // channels
    number(sampleRate, 4);
    number(sampleRate * 4, 4);
    number(4, 2);
    number(16, 2);
    bytes += "data";
    number(dataSize, 4);
    for (const Frame& frame : track) {
        for (float value : {frame.left, frame.right}) {
            number(static_cast<std::uint32_t>(std::lround(std::clamp(value, -1.0f, 1.0f) * 32767)), 2);
        }
    }
    return bytes;
}

}  // namespace

void BakeSounds(const std::filesystem::path& content, const std::filesystem::path& output) {
    SoundRecipes recipes(content / "sounds");
    std::filesystem::path folder = output / "sounds";
    std::filesystem::create_directories(folder);
    Hashes before = ReadHashes(folder / "baked.txt");
    Hashes now;
    std::vector<const SoundRecipes::Recipe*> changed;
    for (const SoundRecipes::Recipe& recipe : recipes.All()) {
        if (recipe.name.empty() || now.contains(recipe.name)) {
            throw std::runtime_error(recipe.file + ": a sound needs a name of its own: \"" + recipe.name + '"');
        }
        std::string hash = Hash(recipe.text);
        bool exists = std::filesystem::exists(folder / (recipe.name + ".wav"));
        if (!exists || before[recipe.name] != hash) changed.push_back(&recipe);
        now[recipe.name] = hash;
    }

    engine::InParallel(changed.size(), [&](std::size_t index) {
        WriteWhole(folder / (changed[index]->name + ".wav"), Wave16(recipes.Render(*changed[index])));
    });

    for (const auto& [name, hash] : before) {
        if (!now.contains(name)) std::filesystem::remove(folder / (name + ".wav"));
    }
    std::string lines;
    for (const auto& [name, hash] : now) lines += name + ' ' + hash + '\n';
    if (before != now) WriteWhole(folder / "baked.txt", lines);
}
