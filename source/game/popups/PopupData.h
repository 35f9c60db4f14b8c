#pragma once

#include <any>
#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>
#include <concepts>
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/core/WeakRef.h"

namespace engine {

class Bundle;
}

namespace brisklane {

// An argument for a popup: a string, a number, a flag, a struct or a function. Strings are stored as std::string,
// functions as std::function<void()> or std::function<void(bool)>. `nullptr` means that there is no value.
class PopupValue {
public:
    PopupValue() = default;
    PopupValue(std::nullptr_t) {}
    PopupValue(const char* text) : value(std::string(text)) {}
    PopupValue(std::string_view text) : value(std::string(text)) {}
    template <class T>
    requires(!std::same_as<std::decay_t<T>, PopupValue>) PopupValue(T&& given) {
        if constexpr (std::is_invocable_v<T&>)
            Keep(std::function<void()>(std::forward<T>(given)));
        else if constexpr (std::is_invocable_v<T&, bool>)
            Keep(std::function<void(bool)>(std::forward<T>(given)));
        else
            value = std::forward<T>(given);
    }

    explicit operator bool() const { return value.has_value(); }
    // `nullptr` if there is no value or if it has a different type.
    template <class T>
    const T* As() const {
        return std::any_cast<T>(&value);
    }
    const std::type_info& Kind() const { return value.type(); }

private:
    template <class Call>
    void Keep(Call call) {
        if (call) value = std::move(call);
    }
    std::any value;
};

using PopupData = std::vector<PopupValue>;

// The members of a struct, in the order of BOOST_DESCRIBE_STRUCT. If a popup has several arguments, define a struct for
// them in its source file. `Open` packs the struct, and `UnpackArguments` returns it.
template <class Record>
using ValuesOf = boost::describe::describe_members<Record, boost::describe::mod_public>;

template <class Record>
PopupData PackArguments(Record record) {
    PopupData data;
    boost::mp11::mp_for_each<ValuesOf<Record>>(
        [&](auto member) { data.push_back(PopupValue(std::move(record.*member.pointer))); });
    return data;
}

// By default, a popup waits until no other popup is open.
struct PopupOptions {
    bool onTopFtue = false;                            // open it above a tutorial
    bool forceOpen = false;                            // open it at once, on top of the others
    engine::WeakRef<engine::Bundle> bundle = nullptr;  // the bundle that contains its template
    bool atHub = false;                                // wait until the player is at the hub
    std::function<bool()> isWanted = {};               // called when its turn comes: `false` drops the popup
};

}  // namespace brisklane
