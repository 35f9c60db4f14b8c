#pragma once

#include <boost/describe/enum.hpp>
#include <string>

#include "engine/core/Clock.h"

namespace brisklane {

// The kinds of reminders; a kind's number is its id on the device.
BOOST_DEFINE_ENUM_CLASS(eLocalNotification, NONE, LIVES_FULL, GOT_LIFE, INFINITE_LIFE, CRAFT_OVER, NEW_ORDER_GEN,
                        DAILY_BONUS, DISENGAGE_15MIN, DISENGAGE_1HR, DISENGAGE_12HR)

// The game's reminders on the device, one of each kind at a time.
class LocalNotificationManager {
public:
    static void Init();
    // Some kinds come once in a player's life: a delivered one is not scheduled again.
    static void ScheduleNotification(eLocalNotification notification, engine::Ticks delay, const std::string& title,
                                     const std::string& message);
    static void CancelNotification(eLocalNotification notification);
    // Once the player is back. A daily reward that is still to come stays announced.
    static void CancelAll();
    // Reports what was delivered meanwhile.
    static void CheckStatus();
};

}  // namespace brisklane
