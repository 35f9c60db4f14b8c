#pragma once

#include <array>
#include <optional>

#include "engine/core/Event.h"
#include "engine/core/Singleton.h"
#include "game/config/records/MiscellaneousData.h"
#include "store/offers/OffersConfig.h"
#include "store/offers/OffersSaveData.h"

namespace brisklane {

struct RunningOffer {
    OfferConfigData Data;
    LocalTime LocalEndTime;  // end of this showing, by `OfferClock`; unused for one-time offers
};

// Decides which special offers the player sees, at most one of each type, and when they open by themselves.
class OffersManager : public Singleton<OffersManager> {
public:
    // Continues the offers in the player's profile, or picks new ones.
    void GetOffersDetails();
    // Removes the offer until the document is loaded again. The next offer takes its place.
    void RemoveOffer(const std::string& offerId);
    // The player's offer of this type. It stays for a while after its showing has ended.
    const std::optional<RunningOffer>& Current(eOfferType type) const { return current[Index(type)]; }
    bool CanShowOffer(eOfferType type);

    // True if the offer has expired, or has been bought or declined.
    bool IsOver(const OfferConfigData& offer) const;

    // Opens the current offer of this type, if there is one. `placement` is set if the offer opens by itself.
    void OpenOffer(eOfferType type, std::optional<ePlacementForOffer> placement = {});
    // Opens the offers that are due at the placement. Does nothing while the store has an unfinished order of an offer.
    void CheckForAutoPlacement(ePlacementForOffer placement);
    void CheckForHomePlacement(bool gameLaunch, bool levelWon);

    // Call this when the player has received the goods. Ends the sale of the offer.
    void OnPurchased(const std::string& offerId);
    void CloseOffer(const OfferConfigData& offer);

    Event<> Sold;

private:
    static std::size_t Index(eOfferType type) { return static_cast<std::size_t>(type); }
    std::optional<RunningOffer>& Of(eOfferType type) { return current[Index(type)]; }
    const OfferConfigData* Find(eOfferType type, const std::string& offerId) const;
    // `nullptr` if the offer isn't available, or the player can buy it only once and has done so.
    const OfferConfigData* FindFollowUp(eOfferType type, const std::string& offerId) const;
    void Continue(eOfferType type);
    void Pick(eOfferType type);
    void Begin(const OfferConfigData& offer, LocalTime end);

    OffersSaveData saved;
    std::array<std::optional<RunningOffer>, 3> current;
};

}  // namespace brisklane
