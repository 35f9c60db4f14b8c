#pragma once

#include "game/neighbours/Adverts.h"

namespace brisklane {

// Fills the place of an advert that no network has with a campaign for another game, as long as it lives.
class BackfillAdManagerProvider : public BackfillAdverts {
public:
    BackfillAdManagerProvider() { Register(); }

    bool IsAvailable(AdUnitTypes unit) override;
    // Throws an ArgumentException when the campaign has ended meanwhile.
    engine::Task<AdvertResult> Show(AdUnitTypes unit, std::string placement) override;
};

}  // namespace brisklane
