/*
 * Keeps a list of texts in one separated profile value. Reading splits that value anew on each
 * call, and changes write the whole text back, so there is no parsed copy to keep in step.
 */
#include "game/profile/SavedList.h"

#include <algorithm>
#include <boost/algorithm/string/join.hpp>
#include <boost/algorithm/string/split.hpp>

namespace brisklane {

std::vector<std::string> SplitList(const std::string& text, char separator) {
    std::vector<std::string> parts;
    if (!text.empty()) boost::split(parts, text, [separator](char sign) { return sign == separator; });
    return parts;
}

std::vector<std::string> SavedList::Items() const {
    std::vector<std::string> items = SplitList(joined);
    // Neighbouring commas produce empty parts: "a,,b" splits into "a", "" and "b", which leaves
    // two items.
    std::erase(items, "");
    return items;
}

bool SavedList::Contains(const std::string& item) const {
    const std::vector<std::string> items = Items();
    return std::ranges::find(items, item) != items.end();
}

void SavedList::Add(const std::string& item) {
    const std::string text = joined;
    // An item must not contain a comma, or Items() returns it as several. Duplicates are kept.
    joined = text.empty() ? item : text + "," + item;
}

bool SavedList::Remove(const std::string& item) {
    std::vector<std::string> items = Items();
    const auto found = std::ranges::find(items, item);
    if (found == items.end()) return false;
    items.erase(found);
    // The text is rebuilt from Items(), so empty parts disappear here too.
    joined = boost::algorithm::join(items, ",");
    return true;
}

}  // namespace brisklane
