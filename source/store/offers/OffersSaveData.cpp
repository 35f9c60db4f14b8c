/*
 * Translates between the offer slots used in memory and the flat record kept as JSON text in the
 * profile. Both directions go through the table `slotKeys`, which says for each offer type which
 * stored fields belong to its slot. An offer starts with `Begin` and finishes through
 * `OfferPurchase` or `OfferClosed`, which share `End`. Each of these three writes the complete
 * record, so the object must hold the player's latest data before it is changed.
 */
#include "store/offers/OffersSaveData.h"

#include <algorithm>
#include <cstdio>
#include <fmt/core.h>

#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/FileTime.h"
#include "game/profile/LocalDataManager.h"
#include "game/utilities/Utility.h"
#include "store/offers/OffersConfig.h"

namespace brisklane {
namespace {

// The format in the profile. Times are saved as text that is the same on all devices.
struct StoredOffers {
    // The field names are part of the saved format. Renaming one would lose that value for
    // existing players.
    std::string PlayerOfferId;
    std::string PlayerOfferEndTime;
    std::string PlayerOfferExpireTime;
    std::string PlayerFollowupOfferId;
    std::string UniversalOfferId;
    std::string UniversalOfferEndTime;
    std::string UniversalFollowupOfferId;
    std::vector<std::string> OneTimeOffersPurchaseList;
    std::string OneTimeSurfaceOfferId;
    std::string OneTimeSurfaceOfferExpireTime;
    std::string OneTimeSurfaceFollowupOfferId;
    std::vector<std::string> OneTimeSurfaceOffersList;
};
BOOST_DESCRIBE_STRUCT(StoredOffers, (),
                      (PlayerOfferId, PlayerOfferEndTime, PlayerOfferExpireTime, PlayerFollowupOfferId,
                       UniversalOfferId, UniversalOfferEndTime, UniversalFollowupOfferId, OneTimeOffersPurchaseList,
                       OneTimeSurfaceOfferId, OneTimeSurfaceOfferExpireTime, OneTimeSurfaceFollowupOfferId,
                       OneTimeSurfaceOffersList))

// Where `StoredOffers` has the values of a slot. `nullptr` if the offer type doesn't need the value.
struct SlotKeys {
    // Pointers to members let one loop handle all types. `end` and `expires` must be tested before
    // use, as some types have none.
    std::string StoredOffers::*id;
    std::string StoredOffers::*followUpId;
    std::string StoredOffers::*end;
    std::string StoredOffers::*expires;
};
// By eOfferType.
constexpr SlotKeys slotKeys[] = {{&StoredOffers::UniversalOfferId, &StoredOffers::UniversalFollowupOfferId,
                                  &StoredOffers::UniversalOfferEndTime, nullptr},
                                 {&StoredOffers::PlayerOfferId, &StoredOffers::PlayerFollowupOfferId,
                                  &StoredOffers::PlayerOfferEndTime, &StoredOffers::PlayerOfferExpireTime},
                                 {&StoredOffers::OneTimeSurfaceOfferId, &StoredOffers::OneTimeSurfaceFollowupOfferId,
                                  nullptr, &StoredOffers::OneTimeSurfaceOfferExpireTime}};

constexpr const char* saveKey = "OffersSaveData";

// Month first, with fractions of a second cut off: 5 March 2024, 07:08:09.9 becomes "03/05/2024
// 07:08:09". A time read back can therefore be up to a second earlier than the one saved.
std::string ToOfferTime(LocalTime moment) {
    using namespace std::chrono;
    const auto day = floor<days>(moment);
    const year_month_day date(day);
    const hh_mm_ss time(floor<seconds>(moment - day));
    return fmt::format("{:02}/{:02}/{:04} {:02}:{:02}:{:02}", static_cast<unsigned>(date.month()),
                       static_cast<unsigned>(date.day()), static_cast<int>(date.year()), time.hours().count(),
                       time.minutes().count(), time.seconds().count());
}

// Returns a time long ago if the text is invalid.
LocalTime FromOfferTime(const std::string& text) {
    using namespace std::chrono;
    unsigned month = 0, day = 0;
    int year = 0, hour = 0, minute = 0, second = 0;
    const int read = std::sscanf(text.c_str(), "%2u/%2u/%4d %2d:%2d:%2d", &month, &day, &year, &hour, &minute, &second);
    const auto date = std::chrono::year(year) / static_cast<int>(month) / static_cast<int>(day);
    // All six numbers must be present and the day must exist, so "02/30/2024 10:00:00" is
    // rejected. The epoch returned instead makes the offer look long over, rather than endless.
    if (read != 6 || !date.ok()) return {};
    return local_days(date) + hours(hour) + minutes(minute) + seconds(second);
}

// Reports contain the time at which the player was first offered this pack.
constexpr const char* starterPack = "starter_pack";

// Called for each player offer that begins or ends. Any id other than the starter pack's expires
// the starter pack.
void UpdateStarterPack(const std::string& begun) {
    UserData& player = Player();
    if (begun == starterPack)
        player.StarterPackInitTimestamp = ToFileTime(Clock::UtcNow());
    else
        player.ExpireStarterPack();
}

}  // namespace

LocalTime OfferClock(eOfferType type) { return type == eOfferType::UNIVERSAL ? Utility::PstNow() : Clock::LocalNow(); }

std::optional<OffersSaveData> OffersSaveData::GenerateFromSave() {
    const std::string text = CustomDataManager::Instance()->GetString(saveKey, "");
    if (text.empty()) return {};
    StoredOffers stored;
    try {
        stored = FromJson<StoredOffers>(text);
    } catch (const JsonError&) {
        // The caller gets the same result as for a new player, so damaged data doesn't stop the
        // game.
        LogCurrentException("reading the player's offers");
        return {};
    }
    OffersSaveData saved;
    saved.purchased = std::move(stored.OneTimeOffersPurchaseList);
    saved.surfaced = std::move(stored.OneTimeSurfaceOffersList);
    // The index is the value of eOfferType, so the enum, `slotKeys` and `slots` must keep the same
    // order.
    for (std::size_t type = 0; type < saved.slots.size(); ++type) {
        const SlotKeys& keys = slotKeys[type];
        OfferSlot& slot = saved.slots[type];
        slot.Id = stored.*keys.id;
        slot.FollowUpId = stored.*keys.followUpId;
        if (keys.end) slot.End = FromOfferTime(stored.*keys.end);
        // An empty text must stay `std::nullopt`. Parsed, it would become a time long ago, and a
        // one-time offer that is still waiting would count as ended.
        if (keys.expires && !(stored.*keys.expires).empty()) slot.Expires = FromOfferTime(stored.*keys.expires);
    }
    return saved;
}

void OffersSaveData::SaveData() const {
    // Fields not named here start empty, and the loop fills only those that have a value.
    StoredOffers stored{.OneTimeOffersPurchaseList = purchased, .OneTimeSurfaceOffersList = surfaced};
    for (std::size_t type = 0; type < slots.size(); ++type) {
        const SlotKeys& keys = slotKeys[type];
        const OfferSlot& slot = slots[type];
        stored.*keys.id = slot.Id;
        stored.*keys.followUpId = slot.FollowUpId;
        // A slot that was never used keeps an empty text instead of the date of the epoch.
        if (keys.end && !slot.Id.empty()) stored.*keys.end = ToOfferTime(slot.End);
        if (keys.expires && slot.Expires) stored.*keys.expires = ToOfferTime(*slot.Expires);
    }
    CustomDataManager::Instance()->SetString(saveKey, ToJson(stored));
}

bool OffersSaveData::IsOfferPurchased(const std::string& id) const { return Contains(purchased, id); }
bool OffersSaveData::IsOfferSurfaced(const std::string& id) const { return Contains(surfaced, id); }

void OffersSaveData::Begin(eOfferType type, const OfferConfigData& offer, LocalTime end) {
    OfferSlot& slot = slots[static_cast<std::size_t>(type)];
    // Assumes that the offer will expire without a sale. `End` replaces the follow-up if it is
    // bought. Expires is cleared, so nothing remains of the previous offer's cooldown.
    slot = {offer.Id, end, {}, offer.FollowUpOfferOnExpiry};
    if (type == eOfferType::PLAYER_SPECIFIC) {
        // The next player offer has to wait for the showing and the cooldown: an end at 12:00 and
        // 3600 seconds give 13:00.
        slot.Expires = end + ToTicks(static_cast<double>(offer.CooldownTimeOnExpiry));
        UpdateStarterPack(offer.Id);
    }
    SaveData();
}

void OffersSaveData::OfferPurchase(const OfferConfigData& offer) {
    // Recorded even if the offer is no longer in a slot, for example when the order is delivered
    // late.
    if (offer.OneTimePurchase) AddOnce(purchased, offer.Id);
    // Only a slot that still holds this offer is ended. A late order must not cut short the offer
    // that came after it.
    for (const eOfferType type : {eOfferType::UNIVERSAL, eOfferType::PLAYER_SPECIFIC, eOfferType::ONE_TIME_SURFACE})
        if (Of(type).Id == offer.Id) End(type, offer.CooldownTimeOnPurchase, offer.FollowUpOfferOnPurchase);
    SaveData();
}

void OffersSaveData::OfferClosed(const OfferConfigData& offer) {
    if (Of(eOfferType::ONE_TIME_SURFACE).Id == offer.Id)
        End(eOfferType::ONE_TIME_SURFACE, offer.CooldownTimeOnExpiry, offer.FollowUpOfferOnExpiry);
    SaveData();
}

// Ends the showing now and starts the cooldown from now, whatever was planned. If an offer with
// Expires 13:00 is bought at 12:00 with a cooldown of 600 seconds, the next may start after 12:10.
void OffersSaveData::End(eOfferType type, std::int64_t cooldown, const std::string& followUp) {
    OfferSlot& slot = slots[static_cast<std::size_t>(type)];
    slot.End = OfferClock(type);
    // Uses the device's clock for all types. That fits `FindNextStep`, which reads Expires only
    // for the types that run by this clock.
    slot.Expires = Clock::LocalNow() + ToTicks(static_cast<double>(cooldown));
    slot.FollowUpId = followUp;
    if (type == eOfferType::PLAYER_SPECIFIC) UpdateStarterPack("");
    // From now on neither `Pick` nor `CanShowOffer` accepts this one-time offer.
    if (type == eOfferType::ONE_TIME_SURFACE) AddOnce(surfaced, slot.Id);
}

}  // namespace brisklane
