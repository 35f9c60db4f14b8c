#pragma once

#include <string>

#include "engine/core/Singleton.h"
#include "sdk/Simulation.h"

namespace brisklane {

// Opens pages outside of the game, in the phone's browser or its store: simulated, so it only notes the address.
class Browser : public Simulation, public Singleton<Browser> {
public:
    Browser() : Simulation("browser") {}
    void Open(const std::string& address) const { Note("open", {{"address", address}}); }
};

}  // namespace brisklane
