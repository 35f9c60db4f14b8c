/*
 * Prepares player data for the ad networks: checks it, adds the consent to the custom parameters
 * and formats it for logs. `UserDataSet` builds such data for a test player on first use and keeps
 * it.
 */
#include "store/ads/library/AdUserData.h"

#include "engine/core/DateTime.h"
#include "engine/core/Json.h"
#include "engine/core/Random.h"

namespace brisklane {

Value::Map AdUserData::AllCustomParameters() const {
    Value::Map all = ClientCustomParameters;
    // Set last, on a copy, so it replaces a client parameter of the same name. A player aged 12
    // who agreed still gives "false", because consent counts from 13.
    all.Set("consentGiven", ConsentGiven() ? "true" : "false");
    return all;
}

bool AdUserData::Validate(const Log& logger) const {
    bool isValid = true;
    // Doesn't stop at the first failure: level -1 with age 100 logs two errors before `Validate`
    // returns false.
    const auto demand = [&](bool holds, std::string_view complaint) {
        if (!holds) logger.Error(complaint);
        isValid &= holds;
    };
    demand(!UserId.empty(), "UserId cannot be empty or null");
    demand(Level >= 0, "Level cannot be less than 0");
    demand(Age >= MinimumAge && Age <= MaximumAge,
           fmt::format("Age must be between {} and {}", MinimumAge, MaximumAge));
    demand(NumberOfIAPs >= 0, "NumberOfIAPs cannot be less than 0");
    return isValid;
}

std::string AdUserData::ToString() const {
    std::string parameters;  // never empty, because the consent is included
    for (const auto& [key, value] : AllCustomParameters())
        parameters += (parameters.empty() ? "" : ",") + key + " : " + PlainText(value);
    return fmt::format(
        "[ Ad User Id (Profile Id): {}, Level: {}, ConsentGiven: {}, Age: {}, NumberofIAPS: {}, "
        "UserCreationDate: {}, CustomParameters: [{}] ]",
        UserId, Level, ToText(ConsentGiven()), Age, NumberOfIAPs, ToPlainText(UserCreationDate), parameters);
}

const AdUserData& UserDataSet::Data() {
    // Later changes to the public fields have no effect once the data exists. The returned
    // reference points into this object.
    if (data) return *data;
    static constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
    constexpr int idLength = 8;
    // `UserId` starts empty and gets its eight random characters below.
    AdUserData& user = data.emplace(AdUserData{.Level = Level,
                                               .Age = Age,
                                               .NumberOfIAPs = NumberOfIAPs,
                                               .ExplicitConsent = Consent,
                                               .UserCreationDate = Clock::UtcNow()});
    for (int letter = 0; letter < idLength; ++letter) user.UserId += PickAny(Random::Effects(), letters);
    for (const CustomUserDataProperty& property : CustomProperties)
        user.ClientCustomParameters.Set(property.Key, property.Value);
    return user;
}

}  // namespace brisklane
