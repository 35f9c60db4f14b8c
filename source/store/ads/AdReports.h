#pragma once

#include "engine/core/WeakRef.h"

namespace brisklane {

struct AdEvents;

// Reports ad events to analytics, and ad revenue to the attribution service.
class AdReports : public engine::WeakRefTarget {
public:
    void ListenTo(AdEvents& events);
};

}  // namespace brisklane
