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

struct AdUserData {
    static constexpr int MinimumConsentingAge = 13;
    static constexpr int MinimumAge = 0;
    static constexpr int MaximumAge = 99;

    std::string UserId;
    int Level = 0;
    int Age = 0;
    int NumberOfIAPs = 0;
    bool ExplicitConsent = false;              // the player's answer, at any age
    bool ForceCOPPAOnlyConfiguration = false;  // requests ads for children, at any age
    UtcTime UserCreationDate;
    Value::Map ClientCustomParameters;

    bool ConsentGiven() const { return Age >= MinimumConsentingAge && ExplicitConsent; }
    // True if ads for one player are also suitable for the other.
    bool CanShareAdsWith(const AdUserData& other) const {
        return UserId == other.UserId && Age == other.Age && ConsentGiven() == other.ConsentGiven() &&
               ForceCOPPAOnlyConfiguration == other.ForceCOPPAOnlyConfiguration;
    }
    bool IsPaying() const { return NumberOfIAPs > 0; }
    // Includes the consent, which `ClientCustomParameters` can't override.
    Value::Map AllCustomParameters() const;
    bool Validate(const Log& logger) const;
    std::string ToString() const;
};

struct CustomUserDataProperty {
    std::string Key;
    std::string Value;
};
BOOST_DESCRIBE_STRUCT(CustomUserDataProperty, (), (Key, Value))

// A test player for ads.
struct UserDataSet {
    std::string Name;
    int Level = 0;
    int Age = 1;
    bool Consent = false;
    int NumberOfIAPs = 0;
    std::vector<CustomUserDataProperty> CustomProperties;

    // The data contains a random id, which stays the same.
    const AdUserData& Data();

private:
    std::optional<AdUserData> data;
};
BOOST_DESCRIBE_STRUCT(UserDataSet, (), (Name, Level, Age, Consent, NumberOfIAPs, CustomProperties))

}  // namespace brisklane
