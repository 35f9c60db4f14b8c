#pragma once

#include <optional>

#include "store/ads/library/AdUserData.h"

namespace brisklane {

// How the adverts of this device start the next time, as developers want to try them. Players change none of it.
struct AdStartOptions {
    std::string player;           // one of the configuration's UserDataSets in place of the real one
    bool isLoadedByHand = false;  // no advert is fetched before it is asked for
    bool hasBackfill = false;     // campaigns for other games fill in where no network has an ad

    static AdStartOptions Read();
    void Save() const;
    std::optional<AdUserData> Player() const;
    static std::vector<std::string> AllPlayers();
};

}  // namespace brisklane
