#pragma once

#include <string>
#include <vector>

#include "engine/core/Singleton.h"

namespace brisklane {

// An advert network that this build takes along.
struct AdAdapter {
    static constexpr const char* EmptyDisplayName = "Empty";

    std::string Id;  // empty for none of them

    std::string DisplayName() const { return Id.empty() ? EmptyDisplayName : Id; }
    bool operator==(const AdAdapter&) const = default;
};

struct AdAdapterList : engine::Singleton<AdAdapterList> {
    AdAdapterList();
    std::vector<AdAdapter> Adapters;  // the first one is none
};

}  // namespace brisklane
