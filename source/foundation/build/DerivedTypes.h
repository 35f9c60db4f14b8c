// Classes that are found by their base: whoever uses them names none, and a build takes along those that it wants. A
// class joins in its own source file; the arguments are those of its constructor.
//
//     static const bool joined = DerivedTypes<Provider, Log>::Add<BackfillProvider>("Quvo.Ads.Backfill");
//
//     for (const auto& type : DerivedTypes<Provider, Log>::GetAll("Quvo.Ads")) providers.push_back(type.Make(log));
#pragma once

#include <algorithm>
#include <boost/core/demangle.hpp>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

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

    // Those in modules whose name starts with the prefix, in the order in which they joined; last, if it is wanted, the
    // base itself, which can't be made.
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

// The names of all that joined for at least one of these bases, each once.
template <class... Bases>
std::vector<std::string> GetAllInterfaceImplementations(std::string_view modulePrefix = {}) {
    std::vector<std::string> names;
    const auto add = [&names](const auto& types) {
        for (const auto& type : types)
            if (std::ranges::find(names, type.Name) == names.end()) names.push_back(type.Name);
    };
    (add(DerivedTypes<Bases>::GetAll(modulePrefix)), ...);
    return names;
}

}  // namespace brisklane
