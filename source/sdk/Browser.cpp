/*
 * Decides whether an address counts as existing, from the simulated reply and the host.
 */
#include "sdk/Browser.h"

#include "engine/data/HostOverride.h"

namespace brisklane {

bool Browser::Exists(const std::string& address) const {
    return Reply() != "real" || (!address.empty() && !HostOverride::HostOf(address).ends_with(".example"));
}

}  // namespace brisklane
