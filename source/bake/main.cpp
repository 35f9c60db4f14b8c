// Converts the sources in content/ to the files that the game loads:
//
//     bake CONTENT OUTPUT
//
// Prints the loudness of sounds (content/sounds/measure does this for all important ones):
//
//     bake --loudness CONTENT NAME...
#include <cerrno>
#include <cstdio>
#include <exception>
#include <fcntl.h>
#include <filesystem>
#include <map>
#include <string_view>
#include <sys/file.h>
#include <system_error>
#include <vector>

#include "bake/BuildFactsBaker.h"
#include "bake/BundleBaker.h"
#include "bake/FontBaker.h"
#include "bake/GameDataBaker.h"
#include "bake/ImageBaker.h"
#include "bake/Output.h"
#include "bake/SoundBaker.h"
#include "bake/TextBaker.h"
#include "bake/VideoBaker.h"
#include "engine/core/Digest.h"
#include "engine/core/SourceFiles.h"

namespace {

namespace files = std::filesystem;

// Waits until no other build is writing to this folder, and keeps others out until the program ends. All builds of a
// checkout share the folder, and ./play and ./test may run at the same time.
void LockFolder(const files::path& output) {
    files::create_directories(output);
    const int folder = open(output.c_str(), O_RDONLY | O_CLOEXEC);
    if (folder < 0 || flock(folder, LOCK_EX) != 0)
        throw std::system_error(errno, std::generic_category(), "can't lock " + output.string());
}

bool IsCopiedUnchanged(const files::path& folder) {
    const files::path name = folder.filename();
    return files::is_directory(folder) && name != "art" && name != "bundles" && name != "videos" && name != "media" &&
           name != "sounds" && name != "texts";
}

void CopyFiles(const files::path& folder, const files::path& target) {
    for (const auto& source : engine::SourceFiles(folder, engine::Subfolders::Include)) {
        const files::path copy = target / files::relative(source.path(), folder);
        if (!source.is_regular_file() || IsBaked(copy)) continue;
        WriteIfChanged(copy, ReadValidFile(source));
    }
}

void RemoveStaleFiles(const files::path& folder, const files::path& target) {
    std::vector<files::path> stale;
    for (const auto& old : files::recursive_directory_iterator(target)) {
        const files::path source = folder / files::relative(old.path(), target);
        if (!old.is_regular_file() || IsBaked(old)) continue;
        if (!files::exists(source) || engine::IsEditorFile(source)) stale.push_back(old);
    }
    for (const files::path& old : stale) files::remove(old);
}

// Returns a digest of the files that `--check` reads, but only the names of images, sounds and videos.
std::string DigestCheckedFiles(const files::path& output) {
    std::map<files::path, std::string> contents;  // sorted
    for (const char* folder :
         {"animators", "art", "bundles", "campaigns", "clips", "configs", "figures", "levels", "media", "news", "phone",
          "remote", "scenes", "settings", "sounds", "stages", "templates", "videos"})
        for (const auto& entry : files::recursive_directory_iterator(output / folder)) {
            const files::path kind = entry.path().extension();
            const bool isRead = !entry.is_directory() && folder != std::string_view("sounds") && kind != ".page" &&
                                kind != ".png" && kind != ".ogv";
            contents[entry] = isRead ? ReadWholeFile(entry) : "";  // `--check` rejects unknown folders
        }
    std::string everything;
    for (const auto& [file, bytes] : contents) everything += file.string() + '\n' + bytes + '\n';
    return engine::Sha1(everything);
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
        const files::path content = arguments[1], output = arguments[2];
        LockFolder(output);
        std::vector<files::path> copiedFolders;
        for (const auto& folder : engine::SourceFiles(content))
            if (IsCopiedUnchanged(folder)) copiedFolders.push_back(folder.path().filename());
        BakeFonts(output);
        BakeImages(content, output);
        BakeSounds(content, output);
        BakeVideos(content, output);  // after the sounds, which they include
        BakeTexts(content, output);
        BakeBundles(content, output);
        BakeBuildFacts(content, output);
        for (const files::path& name : copiedFolders) CopyFiles(content / name, output / name);
        for (const files::path& name : copiedFolders) RemoveStaleFiles(content / name, output / name);
        BakeGameData(output);  // after old documents have been removed
        WriteIfChanged(output / "cache/checked_files", DigestCheckedFiles(output));
    } catch (const std::exception& error) {
        std::fprintf(stderr, "bake: %s\n", error.what());
        return 1;
    }
}
