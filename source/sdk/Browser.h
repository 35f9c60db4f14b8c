#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/core/Singleton.h"
#include "sdk/Simulation.h"

namespace brisklane {

// Opens pages outside of the game, in the phone's browser, mail program or store: simulated, so it only notes the
// address, and tells it to whoever can show it.
class Browser : public Simulation, public Singleton<Browser> {
public:
    Browser() : Simulation("browser") {}
    void Open(const std::string& address) {
        Note("open", {{"address", address}});
        opened(address);
    }

    Event<const std::string&> opened;
};

}  // namespace brisklane
