#pragma once

#include "backend/identity/AuthErrors.h"
#include "engine/core/Json.h"

namespace brisklane {

// Tells where a text is wrong, not what stands there: that may be a token.
[[noreturn]] void ThrowParseException(const JsonError& error);

// Throws ParseException.
template <class T>
T FromAuthJson(std::string_view text) {
    try {
        return FromJson<T>(text);
    } catch (const JsonError& error) {
        ThrowParseException(error);
    }
}

}  // namespace brisklane
