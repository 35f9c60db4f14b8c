#pragma once

#include <string>
#include <vector>

#include "game/profile/Saved.h"

namespace brisklane {

// The parts between the separators; none for "".
std::vector<std::string> SplitList(const std::string& text, char separator = ',');

// Short texts in one value of the player's profile, with commas between them.
class SavedList {
public:
    explicit SavedList(const char* key) : joined(key) {}

    std::vector<std::string> Items() const;
    bool Contains(const std::string& item) const;
    void Add(const std::string& item);
    // Removes the first that is equal; false when there is none.
    bool Remove(const std::string& item);
    void Clear() { joined = ""; }

private:
    Saved<std::string> joined;
};

}  // namespace brisklane
