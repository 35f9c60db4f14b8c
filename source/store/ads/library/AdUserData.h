#pragma once

#include <boost/describe/class.hpp>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Value.h"
#include "foundation/logging/Log.h"

namespace brisklane {

using namespace engine;

// What the game tells the advert networks about the player.
struct AdUserData {
    static constexpr int MinimumConsentingAge = 13;
    static constexpr int MinimumAge = 0;
    static constexpr int MaximumAge = 99;

    std::string UserId;
    int Level = 0;
    int Age = 0;
    int NumberOfIAPs = 0;
    bool ExplicitConsent = false;              // what the player answered, of whatever age
    bool ForceCOPPAOnlyConfiguration = false;  // the adverts for children, of whatever age
    Moment UserCreationDate;
    Value::Map ClientCustomParameters;

    bool ConsentGiven() const { return Age >= MinimumConsentingAge && ExplicitConsent; }
    // Whether adverts for the one suit the other.
    bool IsTreatedAs(const AdUserData& other) const {
        return UserId == other.UserId && Age == other.Age && ConsentGiven() == other.ConsentGiven() &&
               ForceCOPPAOnlyConfiguration == other.ForceCOPPAOnlyConfiguration;
    }
    bool IsPaying() const { return NumberOfIAPs > 0; }
    // With the consent, which no parameter of the game can overrule.
    Value::Map AllCustomParameters() const;
    // Logs everything that is wrong with it.
    bool Validate(const Log& logger) const;
    std::string ToString() const;
};

struct CustomUserDataProperty {
    std::string Key;
    std::string Value;
};
BOOST_DESCRIBE_STRUCT(CustomUserDataProperty, (), (Key, Value))

// A player to try adverts as.
struct UserDataSet {
    std::string Name;
    int Level = 0;
    int Age = 1;
    bool Consent = false;
    int NumberOfIAPs = 0;
    std::vector<CustomUserDataProperty> CustomProperties;

    // With an id of its own, which stays.
    const AdUserData& Data();

private:
    std::optional<AdUserData> data;
};
BOOST_DESCRIBE_STRUCT(UserDataSet, (), (Name, Level, Age, Consent, NumberOfIAPs, CustomProperties))

}  // namespace brisklane
