#pragma once

#include "foundation/build/DerivedTypes.h"
#include "foundation/logging/Log.h"

namespace brisklane {

// The one class of those modules derived from Base that applies to this device, by its own word (IsValidInstance).
// None, with the reason in the log, when there is no such class or several.
template <class Base, class... Arguments>
std::unique_ptr<Base> FindValidInstance(std::string_view modulePrefix, const Log& logger,
                                        const Arguments&... arguments) {
    std::unique_ptr<Base> found;
    std::vector<std::string> names;
    for (const auto& type : DerivedTypes<Base, Arguments...>::GetAll(modulePrefix)) {
        try {
            std::unique_ptr<Base> made = type.Make(arguments...);
            if (!made->IsValidInstance()) continue;
            names.push_back(type.Name);
            found = std::move(made);
        } catch (const std::exception& error) {
            logger.ErrorFormat("Exception while creating instance of type {0}. {1}", type.Name, error.what());
        }
    }
    if (names.size() == 1) return found;
    if (names.empty()) {
        logger.Error("Could not find any valid provider!");
        return nullptr;
    }
    logger.Error("We found multiple valid providers. This should not happen. The found types are:");
    for (const std::string& name : names) logger.Error(name);
    return nullptr;
}

}  // namespace brisklane
