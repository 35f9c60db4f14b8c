/*
 * Searches from front to back, so that a request that must wait for the hub doesn't block those
 * behind it.
 */
#include "game/popups/PopupQueue.h"

#include <algorithm>

namespace brisklane {

std::optional<PopupRequest> PopupQueue::TakeNext(bool isAtHub) {
    for (auto request = requests.begin(); request != requests.end();) {
        if (request->options.atHub && !isAtHub) {
            ++request;
            continue;
        }
        PopupRequest next = std::move(*request);
        request = requests.erase(request);
        // The request has already left the queue here, so one that is no longer wanted is dropped
        // for good.
        if (!next.options.isWanted || next.options.isWanted()) return next;
    }
    return std::nullopt;
}

void PopupQueue::Withdraw(eGamePopups popup) {
    std::erase_if(requests, [popup](const PopupRequest& one) { return one.popup == popup; });
}

bool PopupQueue::Contains(eGamePopups popup) const {
    return std::ranges::find(requests, popup, &PopupRequest::popup) != requests.end();
}

}  // namespace brisklane
