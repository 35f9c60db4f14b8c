#pragma once

#include <string>
#include <string_view>

#include "engine/core/Json.h"
#include "game_data/records/ClientManifest.h"
#include "game_data/records/PylonException.h"

namespace brisklane {

class Validated {
public:
    // Throws ParsingException if the text doesn't describe a `T`.
    template <class T>
    static T Parse(std::string_view text) {
        try {
            return engine::FromJson<T>(text);
        } catch (const engine::JsonError& error) {
            throw ParsingException(error.what());
        }
    }

    // Throws ValidationException if the result is incomplete.
    template <class T>
    static T Read(std::string_view text) {
        T record = Parse<T>(text);
        if (record.IsValid()) return record;
        if constexpr (requires { record.secret; }) record.secret = secretMask;
        throw ValidationException(std::string(T::typeName) + " was invalid with: " + engine::ToJson(record));
    }
};

}  // namespace brisklane
