#pragma once

#include <string>
#include <vector>

#include "engine/core/Singleton.h"

namespace brisklane {

// An ad network that is part of this build.
struct AdAdapter {
    static constexpr const char* EmptyDisplayName = "Empty";

    std::string Id;

    std::string DisplayName() const { return Id.empty() ? EmptyDisplayName : Id; }
    bool operator==(const AdAdapter&) const = default;
};

struct AdAdapterList : engine::Singleton<AdAdapterList> {
    AdAdapterList();
    std::vector<AdAdapter> Adapters;  // the first entry means no network
};

}  // namespace brisklane
