/*
 * Picks the app key by age, passes consent, player segment and child protection to the mediation,
 * and then initialises it. The settings about the player go in before Init, so they are in place
 * when it starts.
 */
#include "store/adverts/library/StartMediation.h"

#include "engine/core/Exception.h"
#include "store/adverts/library/AdUserData.h"

namespace brisklane {

namespace {

std::string Flag(bool on) { return on ? "true" : "false"; }

// The creation date is sent as whole seconds since the epoch, rounded down. The custom parameters,
// with the consent among them, are nested under one key.
Value::Map GenerateSegment(const AdUserData& user) {
    const auto created = std::chrono::floor<std::chrono::seconds>(user.UserCreationDate);
    return {{"level", user.Level},         {"userCreationDate", created.time_since_epoch().count()},
            {"iapt", user.NumberOfIAPs},   {"age", user.Age},
            {"isPaying", user.IsPaying()}, {"customs", user.AllCustomParameters()}};
}

// Each network has a word of its own for the same protection.
void Protect(AdvertMediation& mediation, bool isChild, bool hasConsent) {
    // Covers adults without consent as well. With an age limit of 16, a player of 30 who refused
    // has isChild false and restricted true; one of 10 has both true, whatever the consent.
    const bool restricted = isChild || !hasConsent;
    const std::pair<const char*, bool> flags[] = {
        {"AdMob_TFCD", isChild},
        {"AdMob_TFUA", isChild},
        {"AppLovin_AgeRestrictedUser", isChild},
        {"is_child_directed", isChild},
        {"is_deviceid_optout", restricted},
        {"AdColony_COPPA", isChild},
        {"AdColony_APP_Child_Directed", restricted},
        {"VideoNetwork_COPPA", isChild},
        {"Vungle_coppa", isChild},
        {"HyprMX_ageRestricted", isChild},
        {"InMobi_AgeRestricted", isChild},
    };
    // Flags that are off are sent too, as the word "false", so no key is left unset.
    for (const auto& [key, on] : flags) mediation.SetMetaData(key, Flag(on));
}

}  // namespace

void StartMediation(const AdConfiguration& configuration, const AdUserData& user, const Log& logger) {
    // With the default limit of 16, a player of 15 gets the child key and one of 16 the adult key.
    const std::string& appKey = configuration.AppId(user.Age);
    // Checked before the first call to the mediation, so a throw leaves it untouched.
    if (appKey.empty()) {
        logger.Error("App Key for IronSource cannot be empty.");
        throw InvalidOperationException("App Key for IronSource cannot be empty");
    }
    AdvertMediation& mediation = AdvertMediation::Instance();
    const bool hasConsent = user.ConsentGiven();
    mediation.CallNetwork("com.quvo.ads.FacebookAds.EnableLDUHelper", "EnableLDU", !hasConsent);
    mediation.CallNetwork("com.quvo.ads.SuperAwesome.SettingsPatch", "Apply");

    // The reverse of the consent: "true" for a player who refused.
    mediation.SetMetaData("do_not_sell", Flag(!hasConsent));
    mediation.SetMetaData("Facebook_IS_CacheFlag", "ALL");
    mediation.SetUserId(user.UserId);
    mediation.SetConsent(hasConsent);
    mediation.SetSegment(GenerateSegment(user));
    Protect(mediation, configuration.IsChildDirected(user.Age), hasConsent);
    if (configuration.Debug) mediation.SetMetaData("is_test_suite", "enable");

    mediation.Init(appKey, configuration.AdUnits());
    mediation.SetAdaptersDebug(configuration.Debug);
    mediation.ShouldTrackNetworkState(configuration.ShouldTrackNetworkState);
    // ValidateOnInitialize has no effect unless Debug is on as well.
    if (configuration.Debug && configuration.ValidateOnInitialize) mediation.ValidateIntegration();
}

}  // namespace brisklane
