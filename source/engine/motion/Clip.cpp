/*
 * Turns the markup of clip files into Clip objects and finds them by name. Read takes each
 * attribute of a move through ReadMove, which splits the text into keys and builds either curves
 * or a list of texts, and it hands each call to CallAt. Both versions of Find end in FileOf, which
 * reads a file on first use and keeps its clips for the rest of the run, so later changes to the
 * file aren't noticed. Missing is separate from Find: it gives a caller an empty clip to play when
 * Find returned null.
 */
#include "engine/motion/Clip.h"

#include <algorithm>
#include <map>
#include <optional>

#include "engine/core/Log.h"
#include "engine/scene/Markup.h"
#include "engine/scene/ReadText.h"

namespace engine {
namespace {

// Length never returns less than this, so even a clip without keys and calls takes some time.
constexpr float shortest = 0.02f;
// Greater than `shortest`, so Length returns exactly this for a clip from Missing.
constexpr float missingLength = 0.1f;

using Clips = std::map<std::string, std::shared_ptr<const Clip>, std::less<>>;

// "0.3: 1.2 0.8 OutBack"
struct WrittenKey {
    float time;
    std::string value;
};

// The times must rise strictly, so a second key at the same time is refused as well. "0: 1, 0.3:
// 1.2 OutBack" becomes {0, "1"} and {0.3, "1.2 OutBack"}.
std::vector<WrittenKey> SplitKeys(const std::string& text) {
    std::vector<WrittenKey> keys;
    for (const std::string& item : SplitList(text)) {
        const auto colon = item.find(':');
        if (colon == item.npos) throw FormatException("\"" + item + "\" is no key like \"0.3: 1\"");
        // If only spaces follow the colon, there is no position to cut from, and the value becomes
        // an empty string.
        const auto from = item.find_first_not_of(' ', colon + 1);
        keys.push_back({static_cast<float>(ReadNumber(std::string_view(item).substr(0, colon))),
                        from == item.npos ? std::string() : item.substr(from)});
        if (keys.size() > 1 && keys.back().time <= keys[keys.size() - 2].time)
            throw FormatException("the key at " + item.substr(0, colon) + " stands behind a later one");
    }
    return keys;
}

struct NumberKey {
    std::vector<float> numbers;
    Ease ease = Ease::Smooth;
};

// None when the value is a text.
std::optional<NumberKey> ReadNumberKey(const std::string& value) {
    NumberKey key;
    // Hold makes a boolean switch at its key instead of passing through fractions: with "0: false,
    // 0.5: true", the curve is 0 until 0.5 and 1 from then on.
    if (value == "true" || value == "false") return NumberKey{{value == "true" ? 1.0f : 0.0f}, Ease::Hold};
    std::string_view numbers = value;
    // The last word is an ease if it begins with a letter. "1.2 0.8 OutBack" is split into "1.2
    // 0.8" and OutBack, while "1.2 0.8" stays whole and keeps Smooth.
    if (const auto space = value.rfind(' '); space != value.npos && std::isalpha(value[space + 1])) {
        ReadText(numbers.substr(space + 1), key.ease);
        numbers = numbers.substr(0, space);
    }
    if (numbers.starts_with('#')) {
        Color color;
        ReadText(numbers, color);
        key.numbers = {color.r, color.g, color.b, color.a};
    } else if (!numbers.empty() && (std::isdigit(numbers[0]) || numbers[0] == '-' || numbers[0] == '.')) {
        key.numbers = ReadNumbers(numbers);
    } else {
        return std::nullopt;
    }
    return key;
}

// The first key decides the kind of the move. After a text, all later values are texts too, even
// if they look like numbers: "0: Ready, 1: 3" gives "Ready" and "3". A text after a number throws.
Clip::Move ReadMove(const std::string& object, const std::string& property, const std::string& text) {
    Clip::Move move{object, property, {}, {}};
    for (const auto& [time, value] : SplitKeys(text)) {
        const bool isText = !move.texts.empty();
        const auto key = isText ? std::nullopt : ReadNumberKey(value);
        if (!key) {
            if (!move.curves.empty()) throw FormatException("\"" + value + "\" is no number");
            move.texts.push_back({time, value});
            continue;
        }
        // A key with one number means all of them.
        while (move.curves.size() < key->numbers.size())
            move.curves.push_back(move.curves.empty() ? Curve() : move.curves.front());
        // With "0: 1, 0.2: 1.5 0.5", the second key has just added a second curve as a copy of the
        // first. So both start at 1, and then one goes to 1.5 and the other to 0.5.
        for (std::size_t index = 0; index < move.curves.size(); ++index)
            move.curves[index].Add(time, key->numbers[key->numbers.size() == 1 ? 0 : index], key->ease);
    }
    return move;
}

// The returned pointer stays valid, since a std::map doesn't move its elements when others are
// added and nothing is erased here.
const Clips* FileOf(std::string_view file) {
    static std::map<std::string, Clips, std::less<>> files;
    if (const auto known = files.find(file); known != files.end()) return &known->second;
    // The entry exists before the file is read. If reading fails, the error is logged once, the
    // clips read before it stay usable, and the file isn't tried again.
    Clips& clips = files[std::string(file)];
    try {
        if (const auto markup = ReadMarkup("clips/" + std::string(file) + ".xml"))
            for (const Markup& one : markup->children) {
                auto clip = std::make_shared<const Clip>(Clip::Read(one));
                clips[clip->name] = clip;
            }
    } catch (const std::exception& error) {
        LogError("Clips can't be used: {}", error.what());
    }
    return &clips;
}

}  // namespace

Clip& Clip::Add(std::string object, std::string property, Curve curve) {
    moves.push_back({std::move(object), std::move(property), {std::move(curve)}, {}});
    return *this;
}

// Keeps the calls sorted by time, which Length relies on. Calls at the same time stay in the order
// in which they were added. A negative time becomes 0, and the order still holds because such a
// call is put first.
Clip& Clip::CallAt(float time, const std::string& call) {
    const auto place =
        std::upper_bound(calls.begin(), calls.end(), time, [](float at, const Call& one) { return at < one.time; });
    calls.insert(place, {std::max(0.0f, time), NamedCall(call)});
    return *this;
}

// The field `length` can only prolong a clip: with a length of 0.5 and a call at 0.8, the result
// is 0.8. The last text and the last call are also the latest, as both lists are sorted.
float Clip::Length() const {
    float longest = std::max(length, shortest);
    for (const Move& move : moves) {
        for (const Curve& curve : move.curves) longest = std::max(longest, curve.Length());
        if (!move.texts.empty()) longest = std::max(longest, move.texts.back().time);
    }
    return calls.empty() ? longest : std::max(longest, calls.back().time);
}

Clip Clip::Read(const Markup& markup) {
    Clip clip;
    // The readers of values know nothing of the markup, so their errors are thrown again here with
    // the element and the attribute's name.
    const auto at = [](const Markup& element, const std::string& name, const auto& read) {
        try {
            read();
        } catch (const FormatException& error) {
            throw MarkupError(element, name + ": " + error.what());
        }
    };
    for (const auto& [name, value] : markup.attributes)
        at(markup, name, [&, &name = name, &value = value] {
            if (name == "name")
                clip.name = value;
            else if (name == "loop")
                ReadText(value, clip.loop);
            else if (name == "length")
                ReadText(value, clip.length);
            else
                throw FormatException("a clip has no such field; " + Suggest(name, {"name", "loop", "length"}));
        });
    for (const Markup& child : markup.children) {
        if (child.name == "call") {
            const std::string* time = child.Find("at");
            const std::string* call = child.Find("do");
            if (!time || !call) throw MarkupError(child, "a call wants \"at\" and \"do\"");
            at(child, "at", [&] { clip.CallAt(static_cast<float>(ReadNumber(*time)), *call); });
        } else if (child.name == "move") {
            const std::string* object = child.Find("object");
            // Each attribute except "object" is a property with its own move, so one element with
            // two properties adds two moves. Whether the property exists isn't checked here.
            for (const auto& [name, value] : child.attributes)
                if (name != "object")
                    at(child, name, [&, &name = name, &value = value] {
                        clip.moves.push_back(ReadMove(object ? *object : std::string(), name, value));
                    });
        } else {
            throw MarkupError(child, "a clip has no \"" + child.name + "\"; " + Suggest(child.name, {"move", "call"}));
        }
    }
    return clip;
}

// Splits at the last slash, so the file may lie in a folder: "menus/popup/open" is the clip "open"
// in "menus/popup".
std::shared_ptr<const Clip> Clip::Find(std::string_view fileAndName) {
    const auto slash = fileAndName.rfind('/');
    if (slash == fileAndName.npos) return nullptr;
    const Clips* clips = FileOf(fileAndName.substr(0, slash));
    const auto found = clips->find(fileAndName.substr(slash + 1));
    return found == clips->end() ? nullptr : found->second;
}

// The first match wins. For the files {"popup"} and the name "open", this tries "popup/open", then
// "open", which fails for lack of a slash, and then "common/open".
std::shared_ptr<const Clip> Clip::Find(std::span<const std::string> files, std::string_view name) {
    for (const std::string& file : files)
        if (auto found = Find(file + "/" + std::string(name))) return found;
    if (auto found = Find(name)) return found;
    return Find("common/" + std::string(name));
}

std::shared_ptr<const Clip> Clip::Missing(std::string_view name) {
    static Clips missing;
    // A new entry is null, which shows that this name hasn't been reported yet. Later calls return
    // the same clip without another warning.
    auto& clip = missing[std::string(name)];
    if (!clip) {
        LogWarning("There is no clip \"{}\"", name);
        Clip empty{std::string(name)};
        empty.length = missingLength;
        clip = std::make_shared<const Clip>(std::move(empty));
    }
    return clip;
}

}  // namespace engine
