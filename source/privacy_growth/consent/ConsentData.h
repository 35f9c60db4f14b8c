#pragma once

#include <boost/describe/class.hpp>
#include <optional>

#include "engine/core/DateTime.h"

namespace brisklane {

// What is known of the player's age and will. Whoever has told no age counts as a child.
struct ConsentData {
    static constexpr int coppaAge = 16;  // from here on a player decides alone

    std::optional<int> age;                            // as it was entered; none before that
    std::optional<engine::DateTime> registrationDate;  // when that was
    std::optional<bool> gdprConsent;                   // none: never asked

    static bool AgeIsValid(std::optional<int> age) { return age && *age >= 1 && *age <= 199; }
    bool HasSetAge() const { return AgeIsValid(age); }
    // One that lies ahead comes from a clock that was wrong.
    bool HasRegistrationDate() const;
    // Grown by the years since then; -1 while it is unknown.
    int GetCalculatedAge() const;
    bool IsCoppaUser() const;
};
BOOST_DESCRIBE_STRUCT(ConsentData, (), (age, registrationDate, gdprConsent))

}  // namespace brisklane
