#pragma once

#include <optional>
#include <string>

#include "engine/core/Task.h"

namespace brisklane {

using namespace engine;

// The SDK that asks players for consent where the law requires it, and stores their reply. The consent is a string with
// one character per purpose: "1" for yes, "0" for no.
class ConsentPlatform {
public:
    static ConsentPlatform& Instance();
    virtual ~ConsentPlatform() = default;

    // Call this before any other function. `testDeviceHashId` identifies a test device, and may be empty.
    virtual void InitModule(bool isDebug, const std::string& testDeviceHashId) = 0;
    // No value if the player hasn't been asked yet.
    virtual Task<std::optional<std::string>> LoadConsent() = 0;
    // Shows the consent form. `userAction` is true if the player has opened it, and false if the game must ask.
    virtual Task<std::string> PresentScreen(bool userAction) = 0;
};

}  // namespace brisklane
