#pragma once

#include <string>
#include <vector>

#include "engine/core/Singleton.h"

namespace brisklane {

// An advert network that this build takes along.
struct AdAdapter {
    static constexpr const char* EmptyDisplayName = "Empty";

    std::string Id;  // empty for the entry that stands for no network

    std::string DisplayName() const { return Id.empty() ? EmptyDisplayName : Id; }
    bool operator==(const AdAdapter&) const = default;
};

struct AdAdapterList : engine::Singleton<AdAdapterList> {
    AdAdapterList();
    std::vector<AdAdapter> Adapters;  // the first one stands for no network
};

}  // namespace brisklane
