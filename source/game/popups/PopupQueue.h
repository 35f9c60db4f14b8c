#pragma once

#include <deque>
#include <optional>

#include "game/GamePopups.h"
#include "game/popups/PopupData.h"

namespace brisklane {

// A popup that somebody has asked for.
struct PopupRequest {
    eGamePopups popup = eGamePopups::NONE;
    PopupData data;
    PopupOptions options;
};

// The popups that wait for their turn: first come, first served.
class PopupQueue {
public:
    void Add(PopupRequest request) { requests.push_back(std::move(request)); }
    // What follows from the popup that has just left comes ahead of all others.
    void AddFirst(PopupRequest request) { requests.push_front(std::move(request)); }
    // The first whose screen the player looks at. What nobody wants any longer leaves on the way.
    std::optional<PopupRequest> TakeNext(bool isAtHub);
    void Withdraw(eGamePopups popup);

    bool Contains(eGamePopups popup) const;
    std::size_t Size() const { return requests.size(); }

private:
    std::deque<PopupRequest> requests;
};

}  // namespace brisklane
