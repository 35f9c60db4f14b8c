#pragma once

#include "engine/core/Exception.h"

namespace brisklane {

// A request that got no answer. Any answer of a server, whatever its status, is none of these.
class NetworkException : public engine::Exception {
    using Exception::Exception;
};
class TimeoutException : public NetworkException {
    using NetworkException::NetworkException;
};
class OfflineException : public NetworkException {
    using NetworkException::NetworkException;
};

}  // namespace brisklane
