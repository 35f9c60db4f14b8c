#pragma once

#include <boost/describe.hpp>
#include <boost/mp11.hpp>
#include <pugixml.hpp>
#include <stdexcept>
#include <string>
#include <type_traits>

// Sets the described member with the name of the attribute. Returns false if there is none.
template <class Record>
bool SetMember(Record& record, const pugi::xml_attribute& attribute) {
    bool found = false;
    boost::mp11::mp_for_each<boost::describe::describe_members<Record, boost::describe::mod_any_access>>(
        [&](auto member) {
            if (std::string_view(attribute.name()) != member.name) return;
            found = true;
            auto& value = record.*member.pointer;
            using Value = std::remove_reference_t<decltype(value)>;
            if constexpr (std::is_enum_v<Value>) {
                if (!boost::describe::enum_from_string(attribute.value(), value)) {
                    throw std::runtime_error(std::string(attribute.name()) + " can't be \"" + attribute.value() + '"');
                }
            } else if constexpr (std::is_same_v<Value, std::string>) {
                value = attribute.value();
            } else if constexpr (std::is_same_v<Value, bool>) {
                value = attribute.as_bool();
            } else {
                size_t read = 0;
                std::string text = attribute.value();
                if (!text.empty()) value = static_cast<Value>(std::stod(text, &read));
                if (text.empty() || read != text.size()) {
                    throw std::runtime_error(std::string(attribute.name()) + " is not a number: \"" + text + '"');
                }
            }
        });
    return found;
}

// Fills the structs from the attributes of an element. Each attribute goes to the first struct that has a member with
// its name.
template <class... Records>
void ReadAttributes(const pugi::xml_node& element, Records&... records) {
    for (const pugi::xml_attribute& attribute : element.attributes()) {
        if ((SetMember(records, attribute) || ...)) continue;
        throw std::runtime_error(std::string("<") + element.name() + "> has no attribute " + attribute.name());
    }
}
