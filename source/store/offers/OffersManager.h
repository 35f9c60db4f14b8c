#pragma once

#include <array>
#include <optional>

#include "engine/core/Event.h"
#include "engine/core/Singleton.h"
#include "game/config/records/MiscellaneousData.h"
#include "store/offers/OffersConfig.h"
#include "store/offers/OffersSaveData.h"

namespace brisklane {

// An offer that this player has now.
struct RunningOffer {
    OfferConfigData Data;
    LocalMoment LocalEndTime;  // of its showing, on the clock of its kind; a one-time surface has none
};

// Decides which special offers the player sees, at most one of each kind, and when they come up by themselves.
class OffersManager : public Singleton<OffersManager> {
public:
    // Goes on with the offers of the player's profile, or picks new ones.
    void GetOffersDetails();
    // Takes the offer off the list until the document is loaded anew: the next one takes its place.
    void RemoveOffer(const std::string& offerId);
    // The offer of this kind that the player has; also for a while after its showing has ended.
    const std::optional<RunningOffer>& Current(eOfferType type) const { return current[Index(type)]; }
    bool CanShowOffer(eOfferType type);

    // Bought, let go or at its end, since it was picked.
    bool IsOver(const OfferConfigData& offer) const;

    // Opens the current offer of this kind, if there is one. `placement`: where it comes up by itself.
    void OpenOffer(eOfferType type, std::optional<ePlacementForOffer> placement = {});
    // Opens what is due at the placement: nothing while the store has an open order of an offer.
    void CheckForAutoPlacement(ePlacementForOffer placement);
    void CheckForHomePlacement(bool gameLaunch, bool levelWon);

    // The player has the goods of the offer: it is off sale.
    void NotePurchase(const std::string& offerId);
    void CloseOffer(const OfferConfigData& offer);

    Event<> Sold;

private:
    static std::size_t Index(eOfferType type) { return static_cast<std::size_t>(type); }
    std::optional<RunningOffer>& Of(eOfferType type) { return current[Index(type)]; }
    const OfferConfigData* Find(eOfferType type, const std::string& offerId) const;
    // None when the offer was bought for good.
    const OfferConfigData* FindFollowUp(eOfferType type, const std::string& offerId) const;
    void Continue(eOfferType type);
    void Pick(eOfferType type);
    void Begin(const OfferConfigData& offer, LocalMoment end);

    OffersSaveData saved;
    std::array<std::optional<RunningOffer>, 3> current;
};

}  // namespace brisklane
