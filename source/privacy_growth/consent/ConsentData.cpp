/*
 * Works out the player's present age from the age entered and the full years since then, and from
 * it whether the player counts as a child. Without a usable date, the entered age counts
 * unchanged.
 */
#include "privacy_growth/consent/ConsentData.h"

#include "engine/core/Records.h"
#include "engine/core/WrongClock.h"

namespace brisklane {

using namespace engine;

namespace {

int FullYearsSince(UtcTime past) {
    using namespace std::chrono;
    const year_month_day today(floor<days>(Clock::UtcNow()));
    const year_month_day begun(floor<days>(past));
    const years passed = today.year() - begun.year();
    // From 10 May 2022 to 1 March 2024, passed is 2 and thatYear is 1 March 2022. The start is
    // later than that, so only 1 full year has passed.
    year_month_day thatYear = today - passed;
    if (!thatYear.ok()) thatYear = thatYear.year() / thatYear.month() / last;  // 29 February
    return static_cast<int>(passed.count()) - (begun > thatYear ? 1 : 0);
}

}  // namespace

bool ConsentData::HasRegistrationDate() const {
    constexpr std::chrono::sys_days earliest(std::chrono::year(2020) / 1 / 1);
    return registrationDate && registrationDate->at >= earliest && !IsInFuture(registrationDate->at);
}

int ConsentData::GetCalculatedAge() const {
    if (!HasSetAge()) return -1;
    if (!HasRegistrationDate()) return *age;
    const int grown = *age + FullYearsSince(registrationDate->at);
    return AgeIsValid(grown) ? grown : -1;
}

// An unknown age is -1 and so below the limit.
bool ConsentData::IsCoppaUser() const { return GetCalculatedAge() < coppaAge; }

}  // namespace brisklane

RECORD_JSON(brisklane::ConsentData)
