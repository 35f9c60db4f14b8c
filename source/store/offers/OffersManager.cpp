/*
 * Keeps at most one running offer for each offer type and moves it through its life: picked,
 * shown, bought, declined or expired, then followed by another. `GetOffersDetails` must run first.
 * It reads the saved slots, continues what they describe and picks offers for the types left
 * empty. `current` holds copies for display, while `saved` mirrors the profile, so a purchase
 * updates both. The rest of the code asks whether an offer may be shown, opens popups at
 * placements and reports sales or refusals back.
 */
#include "store/offers/OffersManager.h"

#include <algorithm>
#include <boost/algorithm/string/join.hpp>
#include <boost/describe/enum_from_string.hpp>
#include <boost/describe/enum_to_string.hpp>

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/data/Preferences.h"
#include "engine/scene/SceneFile.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/rewards/GrantReward.h"
#include "game/sound/SoundBase.h"
#include "game/utilities/Utility.h"
#include "sdk/PurchaseService.h"
#include "store/offers/OfferImages.h"
#include "store/offers/OfferPlacementManager.h"
#include "store/offers/OfferPopup.h"
#include "store/offers/OfferRules.h"
#include "store/purchases/Goods.h"

namespace brisklane {
namespace {

// The remaining offers after one was removed, saved only for debugging.
constexpr const char* offersKey = "OffersData";
// In the order in which they open.
constexpr eOfferType kinds[] = {eOfferType::PLAYER_SPECIFIC, eOfferType::UNIVERSAL, eOfferType::ONE_TIME_SURFACE};

// The test of `offersConfig` also protects the code behind this check, which uses the document
// without testing it again.
bool IsFeatureOn() {
    const auto& miscellaneous = LoadedGameConfigurations::Instance().miscellaneousConfigs;
    return miscellaneous && miscellaneous->OffersFeatureEnabled && offersConfig &&
           Player().CurrentMatchThreeLevel >= miscellaneous->OffersFeatureMinLevel;
}

// Returns the reason why the offer can't be shown or sold, or "" if it can. The document may come from the network and
// refer to things that this version doesn't have.
std::string FindError(const OfferConfigData& offer) {
    if (!TypeOf(offer)) return "unknown offer type " + offer.OfferType;
    // Emptiness is tested first, since the rest of this function reads pack 0. Callers that passed
    // `IsValid` may rely on that pack too.
    if (offer.OfferPacks.empty() || RewardItems(offer.OfferPacks[0].PackItems).empty()) return "it contains nothing";
    const std::string& product = offer.OfferPacks[0].ProductIDAndroid;
    if (!FindInCatalogue(product)) return DescribeMissingProduct(product);
    if (!OfferPopup::HasLayout(offer.PopupLayout)) return "unknown layout " + offer.PopupLayout;
    return OfferImages::HaveValidNames(offer) ? "" : "an image has no valid file name";
}
bool IsValid(const OfferConfigData& offer) { return FindError(offer).empty(); }

// Looks through the whole document, not just the running offers, so an order for an offer that has
// since been replaced still counts.
bool IsOfferPaymentPending() {
    const auto& config = offersConfig;
    return config && std::ranges::any_of(config->OffersList, [](const OfferConfigData& offer) {
               return !offer.OfferPacks.empty() &&
                      PurchaseService::Instance().HasOpenOrder(offer.OfferPacks[0].ProductIDAndroid);
           });
}

// A follow-up may appear before its own start time.
bool IsFollowUp(const std::string& id) {
    return std::ranges::any_of(offersConfig->OffersList, [&id](const OfferConfigData& other) {
        return other.FollowUpOfferOnExpiry == id || other.FollowUpOfferOnPurchase == id;
    });
}

// Returns the reason why no player can ever get the offer, or "" if some can.
std::string WhyUnavailable(const OfferConfigData& offer) {
    if (const std::string error = FindError(offer); !error.empty()) return error;
    const auto& offers = offersConfig->OffersList;
    // Compares addresses, so `offer` must be an element of the document's own list and not a copy.
    // With two entries of the same Id, the first passes and the second is reported, because
    // lookups by Id would never reach it.
    if (&*std::ranges::find(offers, offer.Id, &OfferConfigData::Id) != &offer) return "an earlier one has the same Id";
    for (const std::string& next : {offer.FollowUpOfferOnPurchase, offer.FollowUpOfferOnExpiry}) {
        if (next.empty()) continue;
        const auto followUp = std::ranges::find(offers, next, &OfferConfigData::Id);
        if (followUp == offers.end()) return "unknown follow-up " + next;
        // `Continue` looks for a follow-up only within the type of the slot, so one of another
        // type would never start.
        if (followUp->OfferType != offer.OfferType) return next + " is its follow-up, but of another kind";
    }
    for (const std::string& name : offer.PlacementAutoSurfacing)
        if (ePlacementForOffer placement; !boost::describe::enum_from_string(name.c_str(), placement))
            return "unknown placement " + name;
    return WhyInvisible(offer);
}

const DocumentCheck check("OFFERS_CONFIG", [] {
    // Logs one line for an offer, with the first reason found. Further problems show up only after
    // that one is solved.
    for (const OfferConfigData& offer : offersConfig->OffersList)
        if (const std::string why = WhyUnavailable(offer); !why.empty())
            LogWarning("No player can get offer {}: {}", offer.Id, why);
});

enum class NextStep { Keep, Remove, StartFollowUp };

// Decides what happens to a saved offer. Keep also covers the cooldown after a showing. For
// example, a player offer with End 12:00 and a cooldown of 3600 seconds has Expires 13:00. At
// 12:30 it is kept, which blocks a new pick although the offer can't be shown, and at 13:01 its
// follow-up may start.
NextStep FindNextStep(const OfferConfigData& offer, eOfferType type, const OfferSlot& slot) {
    const LocalTime now = OfferClock(type);
    if (type == eOfferType::UNIVERSAL) {
        // Drop an offer that was picked while the clock was ahead. It returns at its start time.
        if (now < ReadOfferTime(offer.StartTime).value_or(now) && !IsFollowUp(offer.Id)) return NextStep::Remove;
        return now <= slot.End ? NextStep::Keep : NextStep::StartFollowUp;
    }
    const bool comesOnce = type == eOfferType::ONE_TIME_SURFACE;
    // Without Expires the player has neither bought nor declined the offer, so it waits for as
    // long as that takes.
    if (comesOnce && !slot.Expires) return NextStep::Keep;
    // A player offer without a saved time gets the clock's epoch, which counts as long past.
    const LocalTime expires = slot.Expires.value_or(LocalTime());
    if (expires < now) return NextStep::StartFollowUp;
    // Don't let a time saved by a wrong clock delay the next offer for years. Show a follow-up only if the offer's real
    // end has passed.
    const std::int64_t pause = std::max(offer.CooldownTimeOnExpiry, offer.CooldownTimeOnPurchase);
    // The furthest Expires that a correct clock could have produced. With a Duration of 3600 and
    // cooldowns of 600 and 1800 seconds it is 5400 seconds from now, so a player offer that
    // expires in 7200 seconds is removed. A one-time offer gets no Duration, because its cooldown
    // starts only when it ends.
    const Ticks longest =
        ToTicks(static_cast<double>(comesOnce ? 0 : offer.Duration)) + ToTicks(static_cast<double>(pause));
    return expires <= now + longest ? NextStep::Keep : comesOnce ? NextStep::StartFollowUp : NextStep::Remove;
}

}  // namespace

// --- choosing offers

const OfferConfigData* OffersManager::Find(eOfferType type, const std::string& offerId) const {
    const auto& offers = offersConfig->OffersList;
    const auto found = std::ranges::find(offers, offerId, &OfferConfigData::Id);
    // An offer that has changed its type in the document counts as missing, so it can't end up in
    // the slot of another type.
    return found == offers.end() || !IsValid(*found) || TypeOf(*found) != type ? nullptr : &*found;
}

const OfferConfigData* OffersManager::FindFollowUp(eOfferType type, const std::string& offerId) const {
    const OfferConfigData* offer = Find(type, offerId);
    return offer && offer->OneTimePurchase && saved.IsOfferPurchased(offerId) ? nullptr : offer;
}

void OffersManager::GetOffersDetails() {
    // Cleared before the feature test, so that no offer stays visible when the feature is switched
    // off.
    current = {};
    if (!IsFeatureOn()) return;
    // A missing or damaged record becomes an empty one, and the player starts as if no offer had
    // ever run.
    saved = OffersSaveData::GenerateFromSave().value_or(OffersSaveData());
    for (const eOfferType type : kinds) Continue(type);
    std::vector<std::string> ids;
    for (const eOfferType type : kinds) {
        // Still empty if the saved offer is gone, was removed, or ended without a usable
        // follow-up.
        if (!Current(type)) Pick(type);
        // An empty entry keeps the place of the type, so the log line always has three parts in
        // the order of `kinds`.
        ids.push_back(Current(type) ? Current(type)->Data.Id : "");
        if (Current(type)) OfferImages::Fetch(Current(type)->Data);
    }
    LogInfo("GetOffersDetails : {}", boost::join(ids, " - "));
}

void OffersManager::RemoveOffer(const std::string& offerId) {
    auto& document = offersConfig;
    // Works on a copy and then replaces the document as a whole.
    OffersConfig left = *document;
    const auto found = std::ranges::find(left.OffersList, offerId, &OfferConfigData::Id);
    if (found == left.OffersList.end()) return;
    left.OffersList.erase(found);
    // Must come before the next statement, which gives `left` away.
    Preferences::SetText(offersKey, ToJson(left));
    document = ConfigRecord(std::move(left));
    OfferPlacementManager::OfferExpired(offerId);
    // The slot in the profile still names the removed offer. `Find` no longer knows it, so
    // `Continue` does nothing and `Pick` fills the place.
    GetOffersDetails();
}

void OffersManager::Continue(eOfferType type) {
    const OfferSlot slot = saved.Of(type);
    const OfferConfigData* offer = Find(type, slot.Id);
    if (!offer) return;
    const NextStep nextStep = FindNextStep(*offer, type, slot);
    // Restores the running offer without saving, so its times in the profile stay as they were.
    // The end of a player offer is capped at the end that a newly picked showing would get now, in
    // case the saved one lies too far ahead.
    if (nextStep == NextStep::Keep)
        Of(type) = {*offer, type == eOfferType::PLAYER_SPECIFIC ? std::min(slot.End, OfferEndTime(*offer)) : slot.End};
    // The slot names the follow-up for expiry from the start, and a purchase replaces it. If no
    // offer has that Id, the type stays empty and `Pick` gets its turn.
    const OfferConfigData* next = nextStep == NextStep::StartFollowUp ? FindFollowUp(type, slot.FollowUpId) : nullptr;
    if (!next) return;
    // A universal follow-up ends at the fixed time in the document, whenever it began. If that
    // time can't be read, the end is the epoch and the offer is never shown.
    Begin(*next,
          type == eOfferType::UNIVERSAL ? ReadOfferTime(next->EndTime).value_or(LocalTime()) : OfferEndTime(*next));
}

void OffersManager::Pick(eOfferType type) {
    // Read once, so that all offers are judged by the same state of the player.
    const OfferCustomer player = OfferCustomer::Now();
    // The first offer that passes wins, so the order of the document decides. If none passes, the
    // slot stays empty and the profile unchanged.
    for (const OfferConfigData& offer : offersConfig->OffersList) {
        if (TypeOf(offer) != type || !IsValid(offer) || !IsEligible(offer, player, Utility::PstNow())) continue;
        if (offer.OneTimePurchase && saved.IsOfferPurchased(offer.Id)) continue;
        if (type == eOfferType::ONE_TIME_SURFACE && saved.IsOfferSurfaced(offer.Id)) continue;
        return Begin(offer, OfferEndTime(offer));
    }
}

// The offer must have a known type, which callers ensure through `Find` or the test in `Pick`. The
// running offer is a copy and doesn't depend on the document staying loaded.
void OffersManager::Begin(const OfferConfigData& offer, LocalTime end) {
    const eOfferType type = *TypeOf(offer);
    Of(type) = {offer, end};
    saved.Begin(type, offer, end);
}

// --- showing offers

bool OffersManager::CanShowOffer(eOfferType type) {
    auto& offer = Of(type);
    if (!offer || !OfferImages::AreDownloaded(offer->Data)) return false;
    // One-time offers have no end time. They can be shown until `End` puts them on the surfaced
    // list, after a purchase or a refusal.
    if (type == eOfferType::ONE_TIME_SURFACE) return !saved.IsOfferSurfaced(offer->Data.Id);
    // The end itself no longer counts as running. `OnPurchased` relies on this when it sets the
    // end to the present moment.
    return OfferClock(type) < offer->LocalEndTime;
}

bool OffersManager::IsOver(const OfferConfigData& offer) const {
    const eOfferType type = *TypeOf(offer);
    if (offer.OneTimePurchase && saved.IsOfferPurchased(offer.Id)) return true;
    if (type == eOfferType::ONE_TIME_SURFACE) return saved.IsOfferSurfaced(offer.Id);
    // An offer that isn't the current one of its type has no known end here, so it doesn't count
    // as over.
    const auto& now = Current(type);
    return now && now->Data.Id == offer.Id && now->LocalEndTime <= OfferClock(type);
}

void OffersManager::OpenOffer(eOfferType type, std::optional<ePlacementForOffer> placement) {
    if (!Current(type)) return;
    OfferPopup::Open(*Current(type), placement);
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
}

const PopupSample sample({eGamePopups::OFFER_SINGLE_POPUP}, [](auto) {
    OffersManager& offers = OffersManager::Instance();
    // Takes the first type that has an offer, even if its showing has ended, because `OpenOffer`
    // checks only that the offer exists.
    const auto kind =
        std::ranges::find_if(kinds, [&offers](eOfferType each) { return offers.Current(each).has_value(); });
    if (kind == std::end(kinds)) throw Exception("this player has no offer now");
    offers.OpenOffer(*kind);
});

void OffersManager::CheckForAutoPlacement(ePlacementForOffer placement) {
    if (IsOfferPaymentPending()) return;
    // The document lists placements by their enum names, so renaming an enumerator would silently
    // stop offers from opening there.
    const std::string name = boost::describe::enum_to_string(placement, "");
    // Doesn't stop at the first match: several offers can open at one placement, in the order of
    // `kinds`.
    for (const eOfferType type : kinds) {
        if (!CanShowOffer(type)) continue;
        const OfferConfigData& offer = Current(type)->Data;
        // One-time offers skip the wait between openings, since the surfaced list already ends
        // them.
        const bool isCooledDown =
            type == eOfferType::ONE_TIME_SURFACE || OfferPlacementManager::CanShowOffer(offer.Id, placement);
        if (isCooledDown && std::ranges::count(offer.PlacementAutoSurfacing, name) > 0) OpenOffer(type, placement);
    }
}

void OffersManager::CheckForHomePlacement(bool gameLaunch, bool levelWon) {
    // A launch takes precedence: if both flags are true, the placement is HOME_GAME_LAUNCH.
    CheckForAutoPlacement(gameLaunch ? ePlacementForOffer::HOME_GAME_LAUNCH
                          : levelWon ? ePlacementForOffer::HOME_LEVEL_WON
                                     : ePlacementForOffer::HOME_LEVEL_SKIP);
}

// --- selling offers

void OffersManager::OnPurchased(const std::string& offerId) {
    const auto& offers = offersConfig->OffersList;
    const auto offer = std::ranges::find(offers, offerId, &OfferConfigData::Id);
    // `GrantGoods` also passes the sale ids of ordinary packs and street sales, which aren't
    // offers and end here.
    if (offer == offers.end()) return;
    const SaveTransaction purchase;
    // Reads the profile again because `OfferPurchase` writes the whole record back. An older copy
    // in memory would overwrite newer data.
    saved = OffersSaveData::GenerateFromSave().value_or(OffersSaveData());
    saved.OfferPurchase(*offer);
    // Ends the showing at once, though the offer stays current until the next `GetOffersDetails`.
    // One-time offers are left out because the surfaced list ends them.
    for (const eOfferType type : {eOfferType::PLAYER_SPECIFIC, eOfferType::UNIVERSAL})
        if (Of(type) && Of(type)->Data.Id == offer->Id) Of(type)->LocalEndTime = OfferClock(type);
    // Raised last, so that listeners find the updated slots and end times.
    Sold();
}

void OffersManager::CloseOffer(const OfferConfigData& offer) {
    const SaveTransaction atOnce;  // save now, so that a killed game doesn't show the offer again
    saved.OfferClosed(offer);
}

}  // namespace brisklane
