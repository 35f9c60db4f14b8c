#pragma once

#include <chrono>
#include <memory>
#include <optional>
#include <string>

#include "foundation/network/HttpRequester.h"

namespace brisklane {

struct AuthServiceOptions {
    struct HttpBackend {
        std::string Endpoint;  // a scheme and a host
        std::string Version = "v1.0";
        std::shared_ptr<IHttpRequester> Requester = {};  // by default, the service creates one
    };

    // The service renews identity tokens that expire within this time before it uses them.
    std::chrono::seconds RefreshIdentityMargin{10};
    bool WithStorageCacheEnabled = true;
    // The name of the folder for the account's files.
    std::string Workspace = "default";
    // The folder of an older version. Its account is used if `Workspace` contains none.
    std::optional<std::string> MigrateFrom = {};
    // Without a backend, the service can only load the account from the device.
    std::optional<HttpBackend> Backend = {};
};

}  // namespace brisklane
