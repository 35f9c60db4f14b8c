#pragma once

#include <optional>

#include "engine/core/Value.h"

namespace brisklane {

using namespace engine;

// The parameters of an event, in the order in which they were first set. Define a struct for each type of event:
//
//     struct LevelUpParameters : EventParameters {
//         Parameter<std::string> Location{this, "location"};
//         Parameter<int> Level{this, "level"};
//     };
//
// Parameters that are never set aren't sent.
class EventParameters {
public:
    EventParameters() = default;
    EventParameters(const EventParameters&) = delete;  // the members point to this object
    EventParameters& operator=(const EventParameters&) = delete;

    const Value::Map& Parameters() const { return parameters; }
    void SetParameter(std::string_view key, Value value);

protected:
    template <class T>
    class Parameter {
    public:
        Parameter(EventParameters* set, const char* key) : set(set), key(key) {}
        void operator=(T value) {
            if constexpr (std::is_same_v<T, std::optional<std::string>>)
                set->SetParameter(key, value ? Value(std::move(*value)) : Value());
            else
                set->SetParameter(key, std::move(value));
        }
        // Throws ArgumentException if the parameter was never set.
        T Get() const {
            const Value& value = set->GetParameter(key);
            if constexpr (std::is_same_v<T, std::optional<std::string>>)
                return value.IsNone() ? T() : *value.As<std::string>();
            else if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool>)
                return static_cast<T>(*value.As<std::int64_t>());
            else
                return *value.As<T>();
        }

    private:
        EventParameters* set;
        const char* key;
    };

private:
    const Value& GetParameter(const char* key) const;

    Value::Map parameters;
};

using ItemMap = Value::Map;
using TextMap = Value::Map;
using TextList = Value::List;

}  // namespace brisklane
