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

// A value that a caller hands to a popup: a text, a number, a flag, a record or something to call. Texts are kept as
// std::string, calls as std::function<void()> or std::function<void(bool)>; nullptr is an absent value.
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
    // None when absent or of another kind.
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

// What a popup is given: nothing, a value, or several in a fixed order.
using PopupData = std::vector<PopupValue>;

// The members of a record, in the order in which it describes them. A popup with several values keeps such a record in
// its source: Open fills it, UnpackArguments reads it.
template <class Record>
using ValuesOf = boost::describe::describe_members<Record, boost::describe::mod_public>;

template <class Record>
PopupData PackArguments(Record record) {
    PopupData data;
    boost::mp11::mp_for_each<ValuesOf<Record>>(
        [&](auto member) { data.push_back(PopupValue(std::move(record.*member.pointer))); });
    return data;
}

// How a popup comes; by itself it waits until no other is open.
struct PopupOptions {
    bool onTopFtue = false;                            // above a tutorial
    bool forceOpen = false;                            // at once, on top of the others
    engine::WeakRef<engine::Bundle> bundle = nullptr;  // that holds its template
    bool atHub = false;                                // nowhere else: it waits until the player is there
    std::function<bool()> isWanted = {};               // asked when its turn comes, after others
};

}  // namespace brisklane
