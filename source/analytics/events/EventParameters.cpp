#include "analytics/events/EventParameters.h"

namespace brisklane {

void EventParameters::SetParameter(std::string_view key, Value value) { parameters.Set(key, std::move(value)); }

}  // namespace brisklane
