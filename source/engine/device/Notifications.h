#pragma once

#include <optional>
#include <string>

#include "engine/core/Clock.h"
#include "engine/core/Geometry.h"

namespace engine {

struct NotificationChannel {
    std::string Id;
    std::string Name;
    std::string Description;
};

struct LocalNotification {
    std::string Title;
    std::string Text;
    std::string LargeIcon;
    Color Tint;
    LocalTime FireTime;
};

enum class NotificationStatus { Unknown, Scheduled, Delivered };

// Reminders that the device shows while the game is closed. They stay scheduled when the game restarts.
class Notifications {
public:
    static void RegisterChannel(const NotificationChannel& channel);
    // Replaces a notification with the same id.
    static void Schedule(int id, const std::string& channelId, const LocalNotification& notification);
    static void CancelScheduled(int id);
    static void RemoveDisplayed(int id);
    static NotificationStatus Status(int id);
    static std::optional<LocalNotification> Find(int id);
};

}  // namespace engine
