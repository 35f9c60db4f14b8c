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
    LocalMoment FireTime;
};

enum class NotificationStatus { Unknown, Scheduled, Delivered };

// Reminders that appear on the device while the game is closed. What is scheduled survives a restart of the game.
class Notifications {
public:
    static void RegisterChannel(const NotificationChannel& channel);
    // Replaces the one with the same id.
    static void Schedule(int id, const std::string& channelId, const LocalNotification& notification);
    static void CancelScheduled(int id);
    static void RemoveDisplayed(int id);
    static NotificationStatus Status(int id);
    // What was scheduled under the id and not withdrawn since.
    static std::optional<LocalNotification> Find(int id);
};

}  // namespace engine
