#pragma once

#include "foundation/build/DerivedTypes.h"
#include "foundation/logging/Log.h"

namespace brisklane {

// Returns an instance of the only class derived from `Base` that can be used on this device, as reported by its
// `IsValidInstance`. If there is no such class or more than one, logs an error and returns `nullptr`.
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
            logger.ErrorFormat("Exception while creating instance of type {}. {}", type.Name, error.what());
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
