/*
 * Keeps the player's age and consent in memory and in a file on the device, and decides what they
 * permit. Load reads the file or, if it yields no record, asks the resolvers; it must run first,
 * because the other methods work on the data it fills. Changes are saved at once, and a new age is
 * also passed on to AudienceManager.
 */
#include "privacy_growth/consent/ConsentManager.h"

#include "analytics/mirror/AnalyticsWrapper.h"
#include "engine/core/Json.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/core/WrongClock.h"
#include "engine/data/DataFolder.h"
#include "engine/data/SavedFiles.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "privacy_growth/audience/AudienceManager.h"
#include "sdk/AdMediation.h"

namespace brisklane {

namespace {

std::filesystem::path RecordPath() { return DataFolder::Root() / "Quvo.Consent.ConsentDataKey"; }

// When the player entered `UserAge`. In the profile, because the device may forget it when others play.
Saved<std::optional<UtcTime>> AgeEntered() { return Saved<std::optional<UtcTime>>("PlayerAgeEntered"); }

}  // namespace

// Returns a record even if the profile has neither answer, so resolvers added after this one are
// tried only if it throws.
std::optional<ConsentData> ConsentMigrator() {
    const CustomDataManager& profile = *CustomDataManager::Instance();
    const UserData& player = Player();
    ConsentData found;
    if (profile.HasKey("PlayerSelectedAge")) {
        found.age = player.UserAge;
        if (const auto entered = AgeEntered().Get()) found.registrationDate = DateTime{*entered, DateTime::Zone::Utc};
    }
    // The key tells a refusal from a question that was never asked.
    if (profile.HasKey("GDPRConsent")) found.gdprConsent = player.GDPRConsent();
    return found;
}

void ConsentManager::AddResolver(Resolver resolver) { AddOnce(resolvers, resolver); }

ConsentData ConsentManager::Resolve() const {
    std::optional<ConsentData> found;
    // A resolver that throws is logged and passed over, and the next one is tried.
    for (const Resolver resolver : resolvers)
        if (!found) CatchAndLog("finding out whether to ask for consent", [&] { found = resolver(); });
    return found.value_or(ConsentData());
}

void ConsentManager::Load() {
    if (!ReadFile()) {
        data = Resolve();
        SaveData();
    }
    // Without a usable date the age wouldn't grow, so SetAge dates it anew: from the profile if
    // that date is usable, otherwise from now.
    if (data.age) {
        // The profile still has the right date if the clock was only wrong at the last start.
        if (!data.HasRegistrationDate()) SetAge(*data.age, ConsentMigrator().value_or(ConsentData()).registrationDate);
        AudienceManager::Instance().SetUserAge(data.GetCalculatedAge());
    }
    AnalyticsWrapper::UpdateConsentData(data.GetCalculatedAge(), data.gdprConsent);
}

bool ConsentManager::ReadFile() {
    bool found = false;
    SavedFiles::Instance().Read(RecordPath(), [&](const std::string& text) {
        const Value record = ParseJson(text);
        if (record.IsNone()) return;
        // Filled separately, so that a record that fails halfway leaves the data as it was.
        ConsentData read;
        ReadInto(read, record);
        data = read;
        found = true;
    });
    return found;
}

void ConsentManager::SaveData() const {
    // A failed write is only logged. The answer in memory still holds.
    CatchAndLog("consent record", [this] { SavedFiles::Instance().Replace(RecordPath(), ToJson(data)); });
}

void ConsentManager::SetAge(int age, std::optional<DateTime> entered) {
    data.age = age;
    data.registrationDate = entered;
    // Also replaces a given date that is before 2020 or in the future.
    if (!data.HasRegistrationDate()) data.registrationDate = DateTime{Clock::UtcNow(), DateTime::Zone::Utc};
    // Keep a date in the future: it may be right, and the clock wrong for only one start.
    const std::optional<UtcTime> known = AgeEntered();
    if (!known || !IsInFuture(*known)) AgeEntered() = data.registrationDate->at;
    // Needs the new date, because the calculated age depends on both fields.
    AudienceManager::Instance().SetUserAge(data.GetCalculatedAge());
    SaveData();
}

void ConsentManager::SetGdprConsent(bool given) {
    // Checked before the change, so a call that throws leaves the old answer.
    if (given) ThrowIfNotAllowed();
    data.gdprConsent = given;
    SaveData();
}

void ConsentManager::ThrowIfNotAllowed() const {
    if (!data.HasSetAge()) throw NotAllowedException("This call is not allowed because user age has not been set");
    if (data.IsCoppaUser()) throw NotAllowedException("This call is not allowed because the user is COPPA (age < 16).");
}

void ConsentManager::ResetConsentData() {
    data = {};
    CatchAndLog("consent record", [] { std::filesystem::remove(RecordPath()); });
}

bool ConsentManager::RequestAdvertisingIdentifierAsync(AdvertisingIdHelper::Callback callback) const {
    if (!data.HasSetAge())
        throw InvalidOperationException(
            "Requesting Advertising ID before getting user's consent and age is not supported.");
    // An empty gdprConsent doesn't equal false, so a player who was never asked isn't turned away
    // by that condition.
    if (data.IsCoppaUser() || data.gdprConsent == false || !AdMediation::Instance().Exists()) {
        callback("00000000-0000-0000-0000-000000000000", false, "");
        return true;
    }
    AdvertisingIdHelper::Instance().RequestAdvertisingIdentifierAsync(std::move(callback));
    return false;
}

}  // namespace brisklane
