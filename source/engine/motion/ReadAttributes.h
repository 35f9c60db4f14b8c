#pragma once

#include <boost/describe.hpp>
#include <boost/mp11.hpp>

#include "engine/scene/Markup.h"
#include "engine/scene/ReadText.h"

namespace engine {

// Reads a described struct from the attributes of an element. Include this only in source files, because it takes long
// to compile.
template <class T>
T ReadAttributes(const Markup& markup) {
    T record{};
    for (const auto& attribute : markup.attributes) {
        const std::string &name = attribute.first, &value = attribute.second;
        bool found = false;
        std::vector<std::string_view> names;
        boost::mp11::mp_for_each<boost::describe::describe_members<T, boost::describe::mod_any_access>>(
            [&](auto field) {
                names.push_back(field.name);
                if (field.name != name) return;
                found = true;
                try {
                    ReadText(value, record.*field.pointer);
                } catch (const FormatException& error) {
                    throw MarkupError(markup, name + ": " + error.what());
                }
            });
        if (!found) throw MarkupError(markup, "no field \"" + name + "\"; " + Suggest(name, names));
    }
    return record;
}

}  // namespace engine
