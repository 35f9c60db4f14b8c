// Finds classes by their base class, so that the code that uses them doesn't need to name them. Each class registers
// itself in its own source file. To leave a class out of a build, leave out that file. The template arguments after the
// base class are those of the constructor:
//
//     static const bool joined = DerivedTypes<Provider, Log>::Add<BackfillProvider>("Quvo.Ads.Backfill");
//
//     for (const auto& type : DerivedTypes<Provider, Log>::GetAll("Quvo.Ads")) providers.push_back(type.Make(log));
#pragma once

#include <boost/core/demangle.hpp>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Lists.h"

namespace brisklane {

template <class Base, class... Arguments>
class DerivedTypes {
public:
    struct Type {
        std::string Module;
        std::string Name;
        std::function<std::unique_ptr<Base>(Arguments...)> Make;
    };

    template <class T>
    static bool Add(std::string module) {
        All().push_back({std::move(module), boost::core::demangle(typeid(T).name()),
                         [](Arguments... arguments) -> std::unique_ptr<Base> {
                             return std::make_unique<T>(std::move(arguments)...);
                         }});
        return true;
    }

    // Returns the classes of all modules whose names start with the prefix, in the order in which they were registered.
    // If `includeBaseType` is set, the base class comes last. It has no `Make` function.
    static std::vector<Type> GetAll(std::string_view modulePrefix = {}, bool includeBaseType = false) {
        std::vector<Type> found;
        for (const Type& type : All())
            if (type.Module.starts_with(modulePrefix)) found.push_back(type);
        if (includeBaseType) found.push_back({{}, boost::core::demangle(typeid(Base).name()), {}});
        return found;
    }

private:
    static std::vector<Type>& All() {
        static std::vector<Type> all;
        return all;
    }
};

// Returns the names of all classes that are registered for at least one of the base classes, without duplicates.
template <class... Bases>
std::vector<std::string> GetAllInterfaceImplementations(std::string_view modulePrefix = {}) {
    std::vector<std::string> names;
    const auto add = [&names](const auto& types) {
        for (const auto& type : types) engine::AddOnce(names, type.Name);
    };
    (add(DerivedTypes<Bases>::GetAll(modulePrefix)), ...);
    return names;
}

}  // namespace brisklane
