#pragma once

#include <optional>
#include <string>

#include "engine/core/Task.h"

namespace brisklane {

using namespace engine;

// The service on the phone that asks players for their consent where the law wants it, and keeps the answer. What the
// player agreed to comes as a text: a character for each purpose, "1" for yes and "0" for no.
class ConsentPlatform {
public:
    // The one of this device: a simulation.
    static ConsentPlatform& Instance();
    virtual ~ConsentPlatform() = default;

    // Before anything else. The id is that of a device for trying things out; "" for none.
    virtual void InitModule(bool isDebug, const std::string& testDeviceHashId) = 0;
    // None when the player has to be asked.
    virtual Task<std::optional<std::string>> LoadConsent() = 0;
    // Shows its form, at the player's own wish or because the game must ask.
    virtual Task<std::string> PresentScreen(bool userAction) = 0;
};

}  // namespace brisklane
