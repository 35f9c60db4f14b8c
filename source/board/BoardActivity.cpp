/*
 * Sorts running work into one list per kind, so that other code can ask or wait for it.
 */
#include "board/BoardActivity.h"

#include <algorithm>

namespace brisklane {

Busy::Busy(BoardActivity& activity, Work kind, const char* what) : what(what) {
    activity.busy[static_cast<std::size_t>(kind)].push_back(*this);
}

bool BoardActivity::CanPlayerMove() const {
    // Relies on the order of `Work`: a kind added after `Flight` wouldn't stop the player.
    return std::all_of(busy.begin(), busy.begin() + static_cast<std::size_t>(Work::Flight),
                       [](const Entries& entries) { return entries.empty(); });
}

// Walks the whole list, because it stores no size.
int BoardActivity::Count(Work kind) const { return static_cast<int>(busy[static_cast<std::size_t>(kind)].size()); }

engine::Routine BoardActivity::EndOf(Work kind) const {
    if (Has(kind)) co_await engine::Until([this, kind] { return !Has(kind); });
}

std::vector<std::string> BoardActivity::DescribeWork() const {
    std::vector<std::string> who;
    for (const Entries& entries : busy)
        for (const Busy& one : entries)
            if (std::ranges::count(who, one.what) == 0) who.emplace_back(one.what);
    return who;
}

void BoardActivity::Clear() {
    // Only unlinks the marks, which belong to their creators and can still be destroyed later.
    for (Entries& entries : busy) entries.clear();
}

}  // namespace brisklane
