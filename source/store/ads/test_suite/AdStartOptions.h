#pragma once

#include <optional>

#include "store/ads/library/AdUserData.h"

namespace brisklane {

// Options for the next start of ads on this device. Only developers can change them.
struct AdStartOptions {
    std::string player;             // the name of a `UserDataSet` to use instead of the real player
    bool isLoadedManually = false;  // load ads only on request
    bool hasBackfill = false;       // show campaigns for other games if no network has an ad

    static AdStartOptions Read();
    void Save() const;
    std::optional<AdUserData> Player() const;
    static std::vector<std::string> AllPlayers();
};

}  // namespace brisklane
