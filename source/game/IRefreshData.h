#pragma once

namespace brisklane {

// A component whose state belongs to the player's account. `OnRefreshData` is called on every loaded one when the
// player switches accounts or deletes the profile. The game then starts up again and recreates the component.
class IRefreshData {
public:
    virtual ~IRefreshData() = default;
    virtual void OnRefreshData() = 0;
};

}  // namespace brisklane
