/*
 * Checks the player data before the mediation gets it, adds the consent to the custom parameters,
 * and builds such data from an editable set.
 */
#include "store/adverts/library/AdUserData.h"

#include "engine/core/Random.h"

namespace brisklane {

Value::Map AdUserData::AllCustomParameters() const {
    // Works on a copy, so the client's own parameters stay without the consent entry.
    Value::Map all = ClientCustomParameters;
    all.Set("consentGiven", ConsentGiven() ? "true" : "false");
    return all;
}

bool AdUserData::Validate(const Log& logger) const {
    bool isValid = true;
    const auto demand = [&](bool holds, std::string_view complaint) {
        if (!holds) logger.Error(complaint);
        // Does not stop at the first failure: an empty UserId with Level -1 logs two complaints
        // and returns false.
        isValid &= holds;
    };
    demand(!UserId.empty(), "UserId cannot be empty or null");
    demand(Level >= 0, "Level cannot be less than 0");
    demand(Age >= MinimumAge && Age <= MaximumAge, Format("Age must be between {0} and {1}", MinimumAge, MaximumAge));
    demand(NumberOfIAPs >= 0, "NumberOfIAPs cannot be less than 0");
    return isValid;
}

// Each call draws a new id of eight characters and takes the present moment as creation date, so
// the same set yields a new player each time.
AdUserData UserDataSet::Data() const {
    static constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
    constexpr int idLength = 8;
    AdUserData user{.Level = Level,
                    .Age = Age,
                    .NumberOfIAPs = NumberOfIAPs,
                    .ExplicitConsent = Consent,
                    .UserCreationDate = Clock::UtcNow()};
    for (int letter = 0; letter < idLength; ++letter)
        user.UserId += letters[Random::Effects().Range(0, static_cast<int>(letters.size()))];
    for (const CustomUserDataProperty& property : CustomProperties)
        user.ClientCustomParameters.Set(property.Key, property.Value);
    return user;
}

}  // namespace brisklane
