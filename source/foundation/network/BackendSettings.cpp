#include "foundation/network/BackendSettings.h"

#include "engine/core/Records.h"
#include "foundation/Settings.h"

namespace brisklane {

std::string BackendSettings::Address() { return Settings::Fetch<BackendSettings>()->ServerURL; }

std::string BackendSettings::Host() {
    const std::string address = Address();
    const std::size_t scheme = address.find("://");
    return scheme == address.npos ? address : address.substr(scheme + 3);
}

}  // namespace brisklane

RECORD_JSON(brisklane::BackendSettings)
