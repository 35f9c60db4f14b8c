/*
 * Stores an event's values by key and reads them back, throwing ArgumentException for a key that
 * was never set.
 */
#include "analytics/events/EventParameters.h"

#include "engine/core/Exception.h"

namespace brisklane {

void EventParameters::SetParameter(std::string_view key, Value value) { parameters.Set(key, std::move(value)); }

const Value& EventParameters::GetParameter(const char* key) const {
    if (const Value* value = parameters.Find(key)) return *value;
    throw ArgumentException(std::string(key) + " has never been set");
}

}  // namespace brisklane
