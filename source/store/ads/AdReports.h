#pragma once

#include "engine/core/WeakRef.h"

namespace brisklane {

struct AdEvents;

// Reports what happens with adverts, and tells the attribution what they pay.
class AdReports : public engine::WeakRefTarget {
public:
    void ListenTo(AdEvents& events);
};

}  // namespace brisklane
