/*
 * Walks through two JSON values side by side and collects a line of text for each place where they
 * differ. Two maps are compared by member and two lists by position, and both lead back to
 * `Compare` with a longer path, such as "a.b[2]". Other pairs, such as a map and a number, give
 * one line with the old and the new value. The lines are for people to read: long values and long
 * results are cut at the end.
 */
#include "server/ChangedValues.h"

#include <algorithm>
#include <fmt/core.h>

#include "engine/core/Json.h"

namespace server {

using engine::Value;

namespace {

constexpr std::size_t mostLines = 12;
constexpr std::size_t longestValue = 60;  // in bytes

std::string Shorten(const Value& value) {
    std::string text = WriteJson(value);
    if (text.size() <= longestValue) return text;
    // text[end] is the first byte that is dropped. If it continues a letter, go back to where the
    // letter begins: with a letter in bytes 59 and 60, `end` becomes 59 and the whole letter is
    // dropped.
    std::size_t end = longestValue;
    while (end > 0 && (static_cast<unsigned char>(text[end]) & 0xC0) == 0x80) --end;  // don't cut a letter in UTF-8
    return text.substr(0, end) + "…";
}

class Comparison {
public:
    std::vector<std::string> lines;

    void Compare(const Value& before, const Value& after, const std::string& path) {
        if (before == after) return;
        // `As` gives null for another type, so a list that became a map falls through to the last
        // case and is shown as a whole.
        const auto *oldMap = before.As<Value::Map>(), *newMap = after.As<Value::Map>();
        const auto *oldList = before.As<Value::List>(), *newList = after.As<Value::List>();
        if (oldMap && newMap)
            CompareMembers(*oldMap, *newMap, path.empty() ? "" : path + ".");
        else if (oldList && newList)
            CompareItems(*oldList, *newList, path);
        else
            lines.push_back(fmt::format("{}: {} → {}", path, Shorten(before), Shorten(after)));
    }

private:
    void Add(const std::string& path, const Value& value) {
        lines.push_back(fmt::format("{}: added {}", path, Shorten(value)));
    }
    void Remove(const std::string& path, const Value& value) {
        lines.push_back(fmt::format("{}: removed {}", path, Shorten(value)));
    }

    // `begin` is empty or already ends with a dot. New and changed members come first, then the
    // removed ones.
    void CompareMembers(const Value::Map& before, const Value::Map& after, const std::string& begin) {
        for (const auto& [name, value] : after)
            if (const Value* old = before.Find(name))
                Compare(*old, value, begin + name);
            else
                Add(begin + name, value);
        for (const auto& [name, value] : before)
            if (!after.Find(name)) Remove(begin + name, value);
    }

    // Skips equal items at both ends, so that a new item in between doesn't make all later ones differ.
    void CompareItems(const Value::List& before, const Value::List& after, const std::string& path) {
        // From [1,2,3] to [1,9,2,3], the start skips 1 and the end skips 3 and 2, which leaves
        // "[1]: added 9". The loop from the end stops where the start has stopped, so that no item
        // is skipped twice: from [1,1] to [1], one removal remains.
        const auto [oldBegin, newBegin] = std::ranges::mismatch(before, after);
        auto oldEnd = before.end(), newEnd = after.end();
        while (oldEnd != oldBegin && newEnd != newBegin && oldEnd[-1] == newEnd[-1]) --oldEnd, --newEnd;
        const auto place = [&path](auto item, const Value::List& list) {
            return fmt::format("{}[{}]", path, item - list.begin());
        };
        auto old = oldBegin, now = newBegin;
        // Changed and added items have their index in the new list, removed ones that in the old
        // list.
        for (; old != oldEnd && now != newEnd; ++old, ++now) Compare(*old, *now, place(now, after));
        for (; now != newEnd; ++now) Add(place(now, after), *now);
        for (; old != oldEnd; ++old) Remove(place(old, before), *old);
    }
};

}  // namespace

std::vector<std::string> ChangedValues(const Value& before, const Value& after) {
    Comparison comparison;
    comparison.Compare(before, after, "");
    std::vector<std::string>& lines = comparison.lines;
    if (lines.size() > mostLines) {
        // With 15 differences, 12 lines stay and a 13th says that there are 3 more.
        const std::size_t more = lines.size() - mostLines;
        lines.resize(mostLines);
        lines.push_back(fmt::format("… and {} more values", more));
    }
    // `lines` is a reference, so without the move the list would be copied.
    return std::move(lines);
}

}  // namespace server
