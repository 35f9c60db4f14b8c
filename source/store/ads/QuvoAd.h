#pragma once

#include <string>

#include "store/ads/library/AdManager.h"

namespace brisklane {

// What the game's two ways to show adverts share: they know their last request and can take it back.
class QuvoAd : public WeakRefTarget {
public:
    // The game goes: who still waits for an advert need not hear of it.
    void Close();

protected:
    void Request(AdUnitTypes unit, const std::string& placement, std::function<void(const AdResponse&)> answered = {});

private:
    std::stop_source lastRequest;
};

}  // namespace brisklane
