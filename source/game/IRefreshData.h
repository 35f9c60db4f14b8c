#pragma once

namespace brisklane {

// A component whose state belongs to the player's account. When the account is switched or the profile deleted, every
// loaded one is told, and the start-up that follows makes it anew.
class IRefreshData {
public:
    virtual ~IRefreshData() = default;
    virtual void OnRefreshData() = 0;
};

}  // namespace brisklane
