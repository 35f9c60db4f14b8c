#pragma once

#include <deque>
#include <optional>

#include "game/GamePopups.h"
#include "game/popups/PopupData.h"

namespace brisklane {

struct PopupRequest {
    eGamePopups popup = eGamePopups::NONE;
    PopupData data;
    PopupOptions options;
};

class PopupQueue {
public:
    void Add(PopupRequest request) { requests.push_back(std::move(request)); }
    // For popups that follow from one that has just closed: they open before all others.
    void AddFirst(PopupRequest request) { requests.push_front(std::move(request)); }
    // Returns the first request that can open on the current screen. Drops requests that are no longer wanted.
    std::optional<PopupRequest> TakeNext(bool isAtHub);
    void Withdraw(eGamePopups popup);

    bool Contains(eGamePopups popup) const;
    std::size_t Size() const { return requests.size(); }

private:
    std::deque<PopupRequest> requests;
};

}  // namespace brisklane
