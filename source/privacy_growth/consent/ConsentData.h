#pragma once

#include <boost/describe/class.hpp>
#include <optional>

#include "engine/core/DateTime.h"

namespace brisklane {

// The player's age and consent, if known. Players without an age count as children.
struct ConsentData {
    static constexpr int coppaAge = 16;  // younger players can't decide alone

    std::optional<int> age;
    std::optional<engine::DateTime> registrationDate;  // when the age was entered
    std::optional<bool> gdprConsent;                   // `std::nullopt` if the player was never asked

    static bool AgeIsValid(std::optional<int> age) { return age && *age >= 1 && *age <= 199; }
    bool HasSetAge() const { return AgeIsValid(age); }
    // False if the date and the clock can't both be right. With a flat battery, clocks restart decades ago, and a child
    // would become an adult.
    bool HasRegistrationDate() const;
    // The entered age plus the years since then, or -1 if unknown.
    int GetCalculatedAge() const;
    bool IsCoppaUser() const;
};
BOOST_DESCRIBE_STRUCT(ConsentData, (), (age, registrationDate, gdprConsent))

}  // namespace brisklane
