/*
 * Resolves paths against a root folder and reads the files from the content. PathTo keeps a
 * leading "/" as the sign of a path from the top, and FromTop removes it just before the content
 * is asked.
 */
#include "foundation/AssetReader.h"

#include <sstream>

#include "engine/core/Content.h"
#include "engine/data/Files.h"

namespace brisklane {

using namespace engine;

namespace {

std::string_view FromTop(std::string_view path) { return path.starts_with('/') ? path.substr(1) : path; }

std::string ReadBytes(const std::string& path) {
    if (auto bytes = Content::Read(FromTop(path))) return *std::move(bytes);
    // Chooses the exception: for "a/b.txt" a missing "a" is reported as the directory, otherwise
    // the file is.
    const std::size_t name = FromTop(path).rfind('/');
    if (name != path.npos && !Content::Exists(FromTop(path).substr(0, name)))
        throw DirectoryNotFoundException("Could not find a part of the path \"" + path + "\".");
    throw FileNotFoundException("Could not find file \"" + path + "\".", path);
}

}  // namespace

std::string AssetReader::PathTo(std::string_view path) const {
    if (path.empty()) return root;
    // With the root "levels", "one.txt" becomes "levels/one.txt", while "/one.txt" ignores the
    // root.
    if (root.empty() || path.starts_with('/')) return std::string(path);
    const bool ended = root.ends_with('/') || root.ends_with('\\');
    return root + (ended ? "" : "/") + std::string(path);
}

bool AssetReader::FileExists(std::string_view path) const {
    const auto place = Content::Locate(FromTop(PathTo(path)));
    return place && std::filesystem::is_regular_file(*place);
}

std::unique_ptr<std::istream> AssetReader::ReadStream(std::string_view path) const {
    return std::make_unique<std::istringstream>(ReadBytes(PathTo(path)));
}

std::string AssetReader::ReadString(std::string_view path) const {
    std::string text = ReadBytes(PathTo(path));
    // Drops the UTF-8 byte order mark, which ReadStream leaves in place.
    if (text.starts_with("\xEF\xBB\xBF")) text.erase(0, 3);
    return text;
}

}  // namespace brisklane
