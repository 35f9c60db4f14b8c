#pragma once

#include "engine/core/Exception.h"

namespace brisklane {

// Whatever goes wrong with game data. Failures of the network keep their own kind, NetworkException.
class PylonException : public engine::Exception {
    using Exception::Exception;
};
// No place could deliver what was asked for.
class UnavailableException : public PylonException {
    using PylonException::PylonException;
};
class NotfoundException : public UnavailableException {
    using UnavailableException::UnavailableException;
};
// It is there, but it isn't what it should be.
class ValidationException : public UnavailableException {
    using UnavailableException::UnavailableException;
};
class ParsingException : public PylonException {
    using PylonException::PylonException;
};

}  // namespace brisklane
