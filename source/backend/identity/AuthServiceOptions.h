#pragma once

#include <chrono>
#include <memory>
#include <optional>
#include <string>

#include "foundation/network/HttpRequester.h"

namespace brisklane {

// How an account service is built.
struct AuthServiceOptions {
    struct HttpBackend {
        std::string Endpoint;  // a scheme and a host
        std::string Version = "v1.0";
        std::shared_ptr<IHttpRequester> Requester = {};  // its own, unless it is given one
    };

    // A token that is to expire within this time is renewed before it is used.
    std::chrono::seconds RefreshIdentityMargin{10};
    // What was read or stored once is remembered.
    bool WithStorageCacheEnabled = true;
    // Names the identity file's folder.
    std::string Workspace = "default";
    // The folder of an older version, whose account counts while there is none here.
    std::optional<std::string> MigrateFrom = {};
    // Without one, the service holds what is on the device and can do nothing else.
    std::optional<HttpBackend> Backend = {};
};

}  // namespace brisklane
