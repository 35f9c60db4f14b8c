#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/core/Singleton.h"
#include "sdk/Simulation.h"

namespace brisklane {

// Opens addresses in the device's browser, mail program or app store. This simulation only records the address and
// raises `opened`.
class Browser : public Simulation, public Singleton<Browser> {
public:
    Browser() : Simulation("browser") {}
    void Open(const std::string& address) {
        RecordCall("open", {{"address", address}});
        opened(address);
    }
    // Show a button only if its web or mail address exists. With the reply "real", addresses that are empty or end in
    // ".example" don't exist. Otherwise, all do.
    bool Exists(const std::string& address) const;

    Event<const std::string&> opened;
};

}  // namespace brisklane
