/*
 * Reads animation clips from markup and finds them by file and name. A lookup goes through FileOf,
 * which reads a whole file at its first use and keeps its clips in `readFiles`. AddFrom turns
 * markup into moves and calls, both for clips in files and for a clip that a caller builds itself.
 * Clips are handed out as shared pointers to constant data, so players can share one and keep it
 * after the cache is emptied.
 */
#include "engine/motion/AnimationClip.h"

#include <algorithm>
#include <map>

#include "engine/core/Log.h"
#include "engine/device/MemoryWarning.h"
#include "engine/motion/Keys.h"
#include "engine/motion/ReadAttributes.h"
#include "engine/scene/Markup.h"
#include "engine/scene/ParseLocation.h"
#include "engine/scene/ReadText.h"

namespace engine {
namespace {

// Keeps Length above 0 for a clip without keys or calls.
constexpr float shortest = 0.02f;
constexpr float missingLength = 0.1f;

struct ClipFields {
    std::string name;
    bool loop = false;
    float length = 0;
};
BOOST_DESCRIBE_STRUCT(ClipFields, (), (name, loop, length))

struct CallFields {
    float at = 0;
    std::string name;
};
BOOST_DESCRIBE_STRUCT(CallFields, (), (at, name))

using Clips = std::map<std::string, std::shared_ptr<const AnimationClip>, std::less<>>;

// Keeps each key as text and also builds curves as long as all values are numbers. With "0: 1,
// 0.08: 1.2 0.8", the first key makes one curve. The second needs two, so that curve is copied
// with its key at 0, and then 1.2 goes to the first and 0.8 to the second.
AnimationClip::Move ReadMove(const std::string& object, const std::string& property, const std::string& text) {
    AnimationClip::Move move{object, property, {}, {}};
    bool isNumber = true;
    for (const auto& [time, value] : SplitKeys(text)) {
        move.texts.push_back({time, value});
        const auto key = ReadNumberKey(value);
        isNumber = isNumber && key;
        if (!isNumber) continue;
        // A key with a single number applies to all numbers of the property.
        while (move.curves.size() < key->numbers.size())
            move.curves.push_back(move.curves.empty() ? Curve() : move.curves.front());
        for (std::size_t index = 0; index < move.curves.size(); ++index)
            move.curves[index].Add(time, key->numbers[key->numbers.size() == 1 ? 0 : index], key->ease);
    }
    // One value that isn't a number makes the whole property text, so the curves from earlier keys
    // are dropped.
    if (!isNumber) move.curves.clear();
    return move;
}

std::map<std::string, Clips, std::less<>> readFiles;
const OnLowMemory forgetClips([](Purgeable what) {
    if (what == Purgeable::Cached) readFiles.clear();  // clips that are playing stay alive
});

const Clips* FileOf(std::string_view file) {
    if (const auto known = readFiles.find(file); known != readFiles.end()) return &known->second;
    // The entry is made before reading. A file that is missing or fails therefore stays known,
    // with the clips read up to then, and isn't read again until the cache is cleared.
    Clips& clips = readFiles[std::string(file)];
    try {
        if (const auto markup = ReadMarkup("clips/" + std::string(file) + ".xml"))
            for (const Markup& one : markup->children) {
                auto clip = std::make_shared<const AnimationClip>(AnimationClip::Read(one));
                // If a name occurs twice in a file, the later clip replaces the earlier one.
                clips[clip->name] = clip;
            }
    } catch (const std::exception& error) {
        LogError("Clips can't be used: {}", error.what());
    }
    return &clips;
}

}  // namespace

void AnimationClip::CallAt(float time, const std::string& call) {
    // upper_bound puts a call after others with the same time, so they keep the order of the
    // markup.
    const auto place =
        std::upper_bound(calls.begin(), calls.end(), time, [](float at, const Call& one) { return at < one.time; });
    // A negative time is sorted to the front before it becomes 0, so the list stays sorted.
    calls.insert(place, {std::max(0.0f, time), NamedCall(call)});
}

float AnimationClip::Length() const {
    // The longest of the set length, the curves, the text keys and the last call. With length 0, a
    // last key at 0.3 and a call at 0.5, the result is 0.5.
    float longest = std::max(length, shortest);
    for (const Move& move : moves) {
        for (const Curve& curve : move.curves) longest = std::max(longest, curve.Length());
        if (!move.texts.empty()) longest = std::max(longest, move.texts.back().time);
    }
    return calls.empty() ? longest : std::max(longest, calls.back().time);
}

AnimationClip AnimationClip::Read(const Markup& markup) {
    const auto fields = ReadAttributes<ClipFields>(markup);
    AnimationClip clip(fields.name);
    clip.loop = fields.loop;
    clip.length = fields.length;
    clip.AddFrom(markup);
    return clip;
}

void AnimationClip::AddFrom(const Markup& markup) {
    for (const Markup& child : markup.children) {
        if (child.name == "call") {
            const auto call = ReadAttributes<CallFields>(child);
            if (call.name.empty()) throw MarkupError(child, "a call needs a name");
            CallAt(call.at, call.name);
        } else if (child.name == "move") {
            const std::string* object = child.Find("object");
            // Each attribute except "object" becomes a separate Move, so one element can animate
            // several properties of the same object.
            for (const auto& [name, value] : child.attributes) {
                if (name == "object") continue;
                try {
                    moves.push_back(ReadMove(object ? *object : std::string(), name, value));
                } catch (const FormatException& error) {
                    // Thrown again with the element and the attribute's name, so that the message
                    // shows which keys are wrong.
                    throw MarkupError(child, name + ": " + error.what());
                }
            }
        } else {
            throw MarkupError(child, "no \"" + child.name + "\" here; " + Suggest(child.name, {"move", "call"}));
        }
    }
}

std::shared_ptr<const AnimationClip> AnimationClip::Find(std::string_view fileAndName) {
    // The last slash separates the two, so "menu/popup/open" is the clip "open" in the file
    // "menu/popup". Without a slash nothing is found, and the other overload goes on to the common
    // file.
    const auto slash = fileAndName.rfind('/');
    if (slash == fileAndName.npos) return nullptr;
    const Clips* clips = FileOf(fileAndName.substr(0, slash));
    const auto found = clips->find(fileAndName.substr(slash + 1));
    return found == clips->end() ? nullptr : found->second;
}

std::shared_ptr<const AnimationClip> AnimationClip::Find(std::span<const std::string> files, std::string_view name) {
    for (const std::string& file : files)
        if (auto found = Find(file + "/" + std::string(name))) return found;
    if (auto found = Find(name)) return found;
    return Find("common/" + std::string(name));
}

std::shared_ptr<const AnimationClip> AnimationClip::Missing(std::string_view name) {
    // Separate from `readFiles`, so clearing the cache doesn't cause a second warning for the same
    // name.
    static Clips missing;
    auto& clip = missing[std::string(name)];
    if (!clip) {
        std::vector<std::string_view> names;
        // Suggestions come only from files that are in the cache at this moment.
        for (const auto& [file, clips] : readFiles)
            for (const auto& [known, found] : clips) names.push_back(known);
        LogWarning("{}There is no clip \"{}\"; {}", ParseLocation::Text(), name, Suggest(name, names));
        AnimationClip empty{std::string(name)};
        empty.length = missingLength;
        clip = std::make_shared<const AnimationClip>(std::move(empty));
    }
    return clip;
}

}  // namespace engine
