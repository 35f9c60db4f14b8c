#pragma once

#include "engine/core/Exception.h"

namespace brisklane {

// An error in game data. Network errors throw a NetworkException instead.
class PylonException : public engine::Exception {
    using Exception::Exception;
};
// No source could provide the data.
class UnavailableException : public PylonException {
    using PylonException::PylonException;
};
class NotfoundException : public UnavailableException {
    using UnavailableException::UnavailableException;
};
// The data was found, but is invalid.
class ValidationException : public UnavailableException {
    using UnavailableException::UnavailableException;
};
class ParsingException : public PylonException {
    using PylonException::PylonException;
};

}  // namespace brisklane
