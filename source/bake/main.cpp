// Turns the sources under content/ into what the game loads: bake CONTENT OUTPUT
// Tells how loud sounds are: bake --loudness CONTENT NAME...; content/sounds/measure does it for all that matter.
#include <cstdio>
#include <exception>
#include <filesystem>
#include <string_view>

#include "bake/BuildFactsBaker.h"
#include "bake/BundleBaker.h"
#include "bake/FilmBaker.h"
#include "bake/FontBaker.h"
#include "bake/GameDataBaker.h"
#include "bake/PictureBaker.h"
#include "bake/SoundBaker.h"
#include "bake/TextBaker.h"

namespace {

namespace files = std::filesystem;

// What is loaded as it was written: every folder but those that are drawn, synthesised and merged. Removed files go
// too.
void CopyTexts(const files::path& content, const files::path& output) {
    for (const auto& folder : files::directory_iterator(content)) {
        const files::path name = folder.path().filename();
        if (!folder.is_directory() || name == "art" || name == "bundles" || name == "films" || name == "media" ||
            name == "sounds" || name == "texts")
            continue;
        const files::path target = output / name;
        files::create_directories(target);
        for (const auto& old : files::recursive_directory_iterator(target)) {
            files::path source = folder.path() / files::relative(old.path(), target);
            if (!old.is_regular_file() || files::exists(source)) continue;
            const bool isDrawn = old.path().extension() == ".png" && files::exists(source.replace_extension(".svg"));
            if (!isDrawn) files::remove(old.path());
        }
        files::copy(folder.path(), target, files::copy_options::recursive | files::copy_options::update_existing);
    }
}

}  // namespace

int main(int count, char** arguments) {
    const bool measures = count > 3 && arguments[1] == std::string_view("--loudness");
    if (count != 3 && !measures) {
        std::fprintf(stderr, "usage: bake CONTENT OUTPUT\n       bake --loudness CONTENT NAME...\n");
        return 2;
    }
    try {
        if (measures) {
            MeasureSounds(arguments[2], {arguments + 3, arguments + count});
            return 0;
        }
        files::create_directories(arguments[2]);
        CopyTexts(arguments[1], arguments[2]);
        BakeFonts(arguments[2]);
        BakePictures(arguments[1], arguments[2]);
        BakeSounds(arguments[1], arguments[2]);
        BakeFilms(arguments[1], arguments[2]);  // with their sounds
        BakeTexts(arguments[1], arguments[2]);
        BakeBundles(arguments[1], arguments[2]);
        BakeBuildFacts(arguments[2]);
        BakeGameData(arguments[2]);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "bake: %s\n", error.what());
        return 1;
    }
}
