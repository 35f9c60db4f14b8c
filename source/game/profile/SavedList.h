#pragma once

#include <string>
#include <vector>

#include "game/profile/Saved.h"

namespace brisklane {

// Returns an empty list for "".
std::vector<std::string> SplitList(const std::string& text, char separator = ',');

// A list of short texts in one value of the player's profile, separated by commas.
class SavedList {
public:
    explicit SavedList(const char* key) : joined(key) {}

    std::vector<std::string> Items() const;
    bool Contains(const std::string& item) const;
    void Add(const std::string& item);
    // Removes the first equal item. `false` if there is none.
    bool Remove(const std::string& item);
    void Clear() { joined = ""; }

private:
    Saved<std::string> joined;
};

}  // namespace brisklane
