#pragma once

#include <any>
#include <concepts>
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/core/Ref.h"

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

// Ordered values. Only the popup's own class knows their places: its Open puts them there, its InitData reads them.
using PopupData = std::vector<PopupValue>;

// How a popup comes; by itself it waits until no other is open.
struct PopupOptions {
    bool onTopFtue = false;                        // above a tutorial
    bool forceOpen = false;                        // at once, on top of the others
    engine::Ref<engine::Bundle> bundle = nullptr;  // that holds its template
};

}  // namespace brisklane
