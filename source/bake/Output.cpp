/*
 * Reads and checks source files, and writes baked files so that a reader finds either the old or
 * the new contents. Files are checked by extension; a drawing is walked twice, first to gather its
 * ids and then to compare colours and references with them. Writing a file also notes its path in
 * a set that later queries look up. The set lives in memory only, so each run starts with an empty
 * one.
 */
#include "bake/Output.h"

#include <algorithm>
#include <boost/regex.hpp>
#include <fmt/core.h>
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

// Guards `baked` alone. It is not held while files are read or written, so threads don't wait for
// each other's disk access.
std::mutex lock;
std::set<files::path> baked;

using Names = std::vector<std::string_view>;

// Holds views instead of copies, so the parsed drawing must outlive it. ReadValidFile keeps both
// in the same block.
struct Ids {
    Names known;
    Names ignored;  // by the program that draws the images
};

// Gathers ids from the whole tree before any check, because a reference may come earlier in the
// drawing than the element it names.
void CollectIds(const engine::Markup& element, Ids& ids) {
    if (const std::string* id = element.Find("id")) ids.known.push_back(*id);
    if (const std::string* id = element.Find("xml:id")) ids.ignored.push_back(*id);
    for (const engine::Markup& child : element.children) CollectIds(child, ids);
}

std::string FindUnknownId(const std::string& id, const Ids& ids) {
    // An empty result means that the reference is fine. Known ids are tried first, so an id that
    // is present in both forms is accepted.
    if (std::ranges::count(ids.known, id) > 0) return "";
    if (std::ranges::count(ids.ignored, id) > 0)
        return fmt::format("there is no id \"{}\", only an xml:id, which is ignored; write id instead", id);
    return fmt::format("there is no id \"{}\"; {}", id, engine::Suggest(id, ids.known));
}

std::string FindInvalidColor(const std::string& digits) {
    const bool isValid = (digits.size() == 3 || digits.size() == 4 || digits.size() == 6 || digits.size() == 8) &&
                         digits.find_first_not_of("0123456789abcdefABCDEF") == digits.npos;
    return isValid ? "" : fmt::format("#{} is no colour: it needs 3, 4, 6 or 8 hexadecimal digits", digits);
}

// Finds invalid colours and unknown ids in a value such as "fill: url(#gold); stroke: #fff".
std::string FindStyleError(const std::string& value, const Ids& ids) {
    // Skips comments, strings and references to other files.
    static const boost::regex parts(R"re(/\*.*?\*/|url\(\s*(["']?)([^#)]*)#(.*?)\1\s*\)|".*?"|'.*?'|#(\w*))re",
                                    boost::regex::icase);
    // For "fill: url(#gold); stroke: #fff" the first match puts "gold" in group 3 and the second
    // puts "fff" in group 4. Group 2 is the text before the "#"; if it isn't empty, the id belongs
    // to another file and can't be checked here.
    for (boost::sregex_iterator found(value.begin(), value.end(), parts), end; found != end; ++found) {
        const boost::smatch& part = *found;
        std::string error;
        if (part[3].matched && part.length(2) == 0) error = FindUnknownId(part[3], ids);
        if (part[4].matched) error = FindInvalidColor(part[4]);
        if (!error.empty()) return error;
    }
    return "";
}

// Finds invalid colours such as "#fff00" and references such as "url(#godl)", which leave a shape black or empty.
void CheckDrawing(const engine::Markup& element, const Ids& ids) {
    constexpr std::string_view styles[] = {"fill", "stroke", "stop-color",  "style",          "clip-path",
                                           "mask", "filter", "flood-color", "lighting-color", "color"};
    for (const auto& [attribute, value] : element.attributes) {
        std::string error;
        if (std::ranges::count(styles, attribute) > 0) error = FindStyleError(value, ids);
        const bool isLink = attribute == "href" || attribute == "xlink:href";
        if (isLink && value.starts_with('#') && element.name != "a")  // <a> only matters in a browser
            error = FindUnknownId(value.substr(1), ids);
        if (!error.empty()) throw engine::MarkupError(element, attribute + ": " + error);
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
    // The parsed result is dropped: parsing serves only to throw on a malformed file. The same
    // goes for JSON below.
    if (file.extension() == ".xml") engine::ParseMarkup(text, file.string());
    if (file.extension() == ".svg") {
        const engine::Markup drawing = engine::ParseMarkup(text, file.string());
        Ids ids;
        CollectIds(drawing, ids);
        CheckDrawing(drawing, ids);
    }
    if (file.extension() == ".json") engine::JsonSource(file.string(), text);
    return text;
}

// The order matters: is_empty throws if the file doesn't exist.
bool IsMissing(const files::path& file) { return !files::exists(file) || files::is_empty(file); }

void WriteIfChanged(const files::path& file, const std::string& bytes) {
    {
        // The path is noted before the comparison, so that a file with unchanged contents counts
        // as baked too.
        const std::lock_guard guard(lock);
        baked.insert(file);
    }
    if (files::exists(file) && ReadWholeFile(file) == bytes) return;
    files::create_directories(file.parent_path());
    // The bytes go to a file beside the target, which then takes its place by renaming. Writing to
    // the target directly would let a reader see half of it.
    files::path fresh = file;
    fresh += ".new";
    std::ofstream stream(fresh, std::ios::binary);
    stream << bytes;
    // Closing flushes the last bytes, so the check comes after it; a full disk may only show up
    // here.
    stream.close();
    if (!stream) throw std::runtime_error(file.string() + " can't be written");
    files::rename(fresh, file);
}

bool IsBaked(const files::path& file) {
    const std::lock_guard guard(lock);
    // Paths are compared as written, so ask with the same spelling that was passed to
    // WriteIfChanged: "a/./b" is not "a/b".
    return baked.contains(file);
}
