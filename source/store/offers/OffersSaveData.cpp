#include "store/offers/OffersSaveData.h"

#include <algorithm>
#include <cstdio>
#include <fmt/format.h>

#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/FileTime.h"
#include "game/profile/LocalDataManager.h"
#include "game/utilities/Utility.h"
#include "store/offers/OffersConfig.h"

RECORD_JSON(brisklane::OffersSaveData)

namespace brisklane {
namespace {

constexpr const char* saveKey = "OffersSaveData";

LocalMoment In(std::int64_t seconds) { return Clock::LocalNow() + ToTicks(static_cast<double>(seconds)); }

// Reports tell since when the player has been offered the starter pack.
constexpr const char* starterPack = "starter_pack";

void NoteStarterPack(const std::string& begun) {
    UserData& player = Player();
    if (begun == starterPack)
        player.StarterPackInitTimestamp = ToFileTime(Clock::UtcNow());
    else
        player.ExpireStarterPack();
}

bool Contains(const std::vector<std::string>& ids, const std::string& id) { return std::ranges::count(ids, id) > 0; }
void AddOnce(std::vector<std::string>& ids, const std::string& id) {
    if (!Contains(ids, id)) ids.push_back(id);
}

}  // namespace

LocalMoment OfferClock(eOfferType type) {
    return type == eOfferType::UNIVERSAL ? Utility::PstNow() : Clock::LocalNow();
}

std::string ToOfferTime(LocalMoment moment) {
    using namespace std::chrono;
    const auto day = floor<days>(moment);
    const year_month_day date(day);
    const hh_mm_ss time(floor<seconds>(moment - day));
    return fmt::format("{:02}/{:02}/{:04} {:02}:{:02}:{:02}", unsigned(date.month()), unsigned(date.day()),
                       int(date.year()), time.hours().count(), time.minutes().count(), time.seconds().count());
}

LocalMoment FromOfferTime(const std::string& text) {
    using namespace std::chrono;
    unsigned month = 0, day = 0;
    int year = 0, hour = 0, minute = 0, second = 0;
    const int read = std::sscanf(text.c_str(), "%2u/%2u/%4d %2d:%2d:%2d", &month, &day, &year, &hour, &minute, &second);
    const auto date = std::chrono::year(year) / static_cast<int>(month) / static_cast<int>(day);
    if (read != 6 || !date.ok()) return {};
    return local_days(date) + hours(hour) + minutes(minute) + seconds(second);
}

std::optional<OffersSaveData> OffersSaveData::GenerateFromSave() {
    const std::string text = CustomDataManager::Instance()->GetString(saveKey, "");
    if (text.empty()) return {};
    try {
        return FromJson<OffersSaveData>(text);
    } catch (const JsonError&) {
        LogCaught("reading the player's offers");
        return {};
    }
}

void OffersSaveData::SaveData() const { CustomDataManager::Instance()->SetString(saveKey, ToJson(*this)); }

bool OffersSaveData::IsOfferPurchased(const std::string& id) const { return Contains(OneTimeOffersPurchaseList, id); }
bool OffersSaveData::IsOfferSurfaced(const std::string& id) const { return Contains(OneTimeSurfaceOffersList, id); }

void OffersSaveData::CreatePlayerOFfer(const OfferConfigData& offer, LocalMoment endTime) {
    PlayerOfferId = offer.Id;
    PlayerOfferEndTime = ToOfferTime(endTime);
    PlayerOfferExpireTime = ToOfferTime(endTime + ToTicks(static_cast<double>(offer.CooldownTimeOnExpiry)));
    PlayerFollowupOfferId = offer.FollowUpOfferOnExpiry;
    NoteStarterPack(offer.Id);
    SaveData();
}

void OffersSaveData::CreateUniversalOFfer(const OfferConfigData& offer, LocalMoment endTime) {
    UniversalOfferId = offer.Id;
    UniversalOfferEndTime = ToOfferTime(endTime);
    UniversalFollowupOfferId = offer.FollowUpOfferOnExpiry;
    SaveData();
}

void OffersSaveData::CreateOneTimeSurfaceOFfer(const OfferConfigData& offer) {
    OneTimeSurfaceOfferId = offer.Id;
    OneTimeSurfaceOfferExpireTime.clear();
    OneTimeSurfaceFollowupOfferId = offer.FollowUpOfferOnExpiry;
    SaveData();
}

void OffersSaveData::OfferPurchase(const OfferConfigData& offer) {
    if (offer.OneTimePurchase) AddOnce(OneTimeOffersPurchaseList, offer.Id);
    if (offer.Id == PlayerOfferId) {
        PlayerOfferEndTime = ToOfferTime(Clock::LocalNow());
        PlayerOfferExpireTime = ToOfferTime(In(offer.CooldownTimeOnPurchase));
        PlayerFollowupOfferId = offer.FollowUpOfferOnPurchase;
        NoteStarterPack("");
    }
    if (offer.Id == UniversalOfferId) {
        UniversalOfferEndTime = ToOfferTime(Utility::PstNow());
        UniversalFollowupOfferId = offer.FollowUpOfferOnPurchase;
    }
    EndSurface(offer, offer.CooldownTimeOnPurchase, offer.FollowUpOfferOnPurchase);
    SaveData();
}

void OffersSaveData::OfferClosed(const OfferConfigData& offer) {
    EndSurface(offer, offer.CooldownTimeOnExpiry, offer.FollowUpOfferOnExpiry);
    SaveData();
}

void OffersSaveData::EndSurface(const OfferConfigData& offer, std::int64_t cooldown, const std::string& followUp) {
    if (offer.Id != OneTimeSurfaceOfferId) return;
    OneTimeSurfaceOfferExpireTime = ToOfferTime(In(cooldown));
    OneTimeSurfaceFollowupOfferId = followUp;
    AddOnce(OneTimeSurfaceOffersList, offer.Id);
}

}  // namespace brisklane
