/*
 * Derives the server's address and host from the settings. Address does the clean-up, and the
 * other methods build on its result.
 */
#include "foundation/network/BackendSettings.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "engine/data/HostOverride.h"
#include "foundation/Settings.h"

namespace brisklane {

std::string BackendSettings::Address() {
    std::string address = Settings::Fetch<BackendSettings>()->ServerURL;
    while (address.ends_with('/')) address.pop_back();
    // A scheme and a host contain two slashes, so a third one means a path. The path is kept.
    if (std::ranges::count(address, '/') > 2)
        LogWarning("ServerURL should be only a scheme and a host, because some requests ignore the path: {}", address);
    return address;
}

bool BackendSettings::IsOnThisDevice() {
    const std::string address = Address();
    // An override for this address takes precedence over its own host. 127.x.x.x is the loopback
    // range.
    return HostOverride::Find(address).value_or(HostOverride::HostOf(address)).starts_with("127.");
}

std::string BackendSettings::Host() {
    const std::string address = Address();
    const std::size_t scheme = address.find("://");
    return scheme == address.npos ? address : address.substr(scheme + 3);
}

}  // namespace brisklane

RECORD_JSON(brisklane::BackendSettings)
