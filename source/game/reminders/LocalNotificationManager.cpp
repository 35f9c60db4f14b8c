/*
 * Schedules and withdraws notifications on the device under the number of their kind, so a new one
 * replaces the last of its kind. The kinds in `onceOnly` also have a state in the custom data,
 * which goes from no key to "Scheduled" and then to "Delivered". When the player returns,
 * CheckStatus has to run before CancelAll: it reads what was delivered, and CancelAll then
 * withdraws the notifications and resets the states that are still "Scheduled".
 */
#include "game/reminders/LocalNotificationManager.h"

#include <algorithm>
#include <boost/algorithm/string/case_conv.hpp>
#include <boost/describe.hpp>
#include <boost/mp11/algorithm.hpp>

#include "engine/device/Notifications.h"
#include "game/GameReports.h"
#include "game/profile/CustomDataManager.h"

namespace brisklane {

namespace {

constexpr const char* channelId = "kv_channel";

constexpr eLocalNotification onceOnly[] = {eLocalNotification::DISENGAGE_15MIN, eLocalNotification::DISENGAGE_1HR};
// These are withdrawn whatever their status is. DAILY_BONUS is missing because CancelAll decides
// about it separately.
constexpr eLocalNotification endOnReturn[] = {
    eLocalNotification::LIVES_FULL,      eLocalNotification::GOT_LIFE,      eLocalNotification::INFINITE_LIFE,
    eLocalNotification::DISENGAGE_15MIN, eLocalNotification::DISENGAGE_1HR, eLocalNotification::DISENGAGE_12HR,
};

// The names are also the keys of the saved states, so renaming a kind in `onceOnly` would allow it
// to be delivered again.
const char* NameOf(eLocalNotification notification) { return boost::describe::enum_to_string(notification, ""); }
NotificationStatus StatusOf(eLocalNotification notification) {
    return Notifications::Status(static_cast<int>(notification));
}

}  // namespace

void LocalNotificationManager::Init() {
    Notifications::RegisterChannel({channelId, "Default Channel", "Generic notifications"});
}

void LocalNotificationManager::ScheduleNotification(eLocalNotification notification, Ticks delay,
                                                    const std::string& title, const std::string& message) {
    if (std::ranges::find(onceOnly, notification) != std::end(onceOnly)) {
        CustomDataManager& store = *CustomDataManager::Instance();
        if (store.GetString(NameOf(notification), "") == "Delivered") return;
        store.SetString(NameOf(notification), "Scheduled");
    }
    // Also takes down a displayed reminder of this kind, not just a waiting one.
    CancelNotification(notification);
    Notifications::Schedule(static_cast<int>(notification), channelId,
                            {title, message, "icon_large", {1, 0, 0, 1}, Clock::LocalNow() + delay});
}

void LocalNotificationManager::CancelNotification(eLocalNotification notification) {
    Notifications::CancelScheduled(static_cast<int>(notification));
    Notifications::RemoveDisplayed(static_cast<int>(notification));
}

void LocalNotificationManager::CancelAll() {
    for (const eLocalNotification notification : endOnReturn) CancelNotification(notification);
    // These were cancelled before they were delivered, so they may be scheduled again.
    CustomDataManager& store = *CustomDataManager::Instance();
    // Without this, the next CheckStatus would find "Scheduled" for a notification that the device
    // no longer has, mark it "Delivered" and so block it for good.
    for (const eLocalNotification notification : onceOnly)
        if (store.GetString(NameOf(notification), "") == "Scheduled") store.DeleteKey(NameOf(notification));
    if (StatusOf(eLocalNotification::DAILY_BONUS) != NotificationStatus::Scheduled)
        CancelNotification(eLocalNotification::DAILY_BONUS);
}

void LocalNotificationManager::CheckStatus() {
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<eLocalNotification>>([](auto kind) {
        // The name is reported in lower case, such as "lives_full".
        if (StatusOf(kind.value) == NotificationStatus::Delivered)
            GameReports::GameEvent("notification_session_start",
                                   {{"notification_name", boost::to_lower_copy(std::string(kind.name))}});
    });
    CustomDataManager& store = *CustomDataManager::Instance();
    // Each status other than Scheduled is taken as delivered, so a reminder needn't still be on
    // display to use up its one chance.
    for (const eLocalNotification notification : onceOnly)
        if (store.GetString(NameOf(notification), "") == "Scheduled" &&
            StatusOf(notification) != NotificationStatus::Scheduled)
            store.SetString(NameOf(notification), "Delivered");
}

}  // namespace brisklane
