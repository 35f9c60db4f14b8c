#pragma once

#include "engine/core/Ref.h"

namespace brisklane {

struct AdEvents;

// Reports what happens with adverts, and tells the attribution what they pay.
class AdReports : public engine::Referable {
public:
    void ListenTo(AdEvents& events);
};

}  // namespace brisklane
