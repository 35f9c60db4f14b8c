#pragma once

#include "engine/core/Exception.h"

namespace brisklane {

// Thrown if a request gets no reply. Replies with an error status don't cause it.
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
