#pragma once

#include <boost/describe/enum.hpp>
#include <string>

#include "engine/core/Clock.h"

namespace brisklane {

// The kinds of reminders. Their numbers are the notification ids on the device.
BOOST_DEFINE_ENUM_CLASS(eLocalNotification, NONE, LIVES_FULL, GOT_LIFE, INFINITE_LIFE, CRAFT_OVER, NEW_ORDER_GEN,
                        DAILY_BONUS, DISENGAGE_15MIN, DISENGAGE_1HR, DISENGAGE_12HR)

// Schedules the game's reminders on the device, at most one of each kind.
class LocalNotificationManager {
public:
    static void Init();
    // Does nothing if the reminder may only be shown once per player and has already been delivered.
    static void ScheduleNotification(eLocalNotification notification, engine::Ticks delay, const std::string& title,
                                     const std::string& message);
    static void CancelNotification(eLocalNotification notification);
    // Call this when the player is back. Keeps the reminder of a daily reward that isn't available yet.
    static void CancelAll();
    // Reports the reminders that were delivered while the player was away.
    static void CheckStatus();
};

}  // namespace brisklane
