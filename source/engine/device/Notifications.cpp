/*
 * Keeps the device's notifications and channels in one JSON file. Each public function loads the
 * whole file into a Memory and works on that copy, and the ones that change something write it
 * back. Whether a notification is still waiting or already displayed is never stored: IsDue
 * derives it from the fire time and the local clock. A channel must be registered before anything
 * can be scheduled on it.
 */
#include "engine/device/Notifications.h"

#include <algorithm>
#include <map>

#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "engine/data/DataFolder.h"
#include "engine/data/SavedFiles.h"

namespace engine {

BOOST_DESCRIBE_STRUCT(NotificationChannel, (), (Id, Name, Description))

namespace {

// The form in which a LocalNotification is saved: the colour becomes four plain numbers and the
// time a tick count, so that the description below can list every member for the JSON functions.
struct Entry {
    std::string Title, Text, LargeIcon;
    std::array<float, 4> Tint = {};
    std::int64_t FireTicks = 0;

    Entry() = default;
    explicit Entry(const LocalNotification& from)
        : Title(from.Title),
          Text(from.Text),
          LargeIcon(from.LargeIcon),
          Tint{from.Tint.r, from.Tint.g, from.Tint.b, from.Tint.a},
          FireTicks(from.FireTime.time_since_epoch().count()) {}
    LocalNotification Notification() const {
        return {Title, Text, LargeIcon, {Tint[0], Tint[1], Tint[2], Tint[3]}, LocalTime(Ticks(FireTicks))};
    }
};
BOOST_DESCRIBE_STRUCT(Entry, (), (Title, Text, LargeIcon, Tint, FireTicks))

// The device's own list of notifications. Each call reads the small file again, because the list belongs to the device,
// not to the game.
struct Memory {
    std::vector<NotificationChannel> Channels;
    std::map<int, Entry> Notifications;
};
BOOST_DESCRIBE_STRUCT(Memory, (), (Channels, Notifications))

std::filesystem::path File() { return DataFolder::Root() / "notifications.json"; }

Memory Load() {
    Memory memory;
    // If Read doesn't call the function, the result stays empty, with no channels and no
    // notifications.
    SavedFiles::Instance().Read(File(), [&memory](const std::string& text) { memory = FromJson<Memory>(text); });
    return memory;
}

void Save(const Memory& memory) {
    try {
        SavedFiles::Instance().Replace(File(), ToJson(memory, JsonLayout::Indented));
    } catch (const std::exception&) {
        LogCurrentException("saving the notifications");
    }
}

// A notification whose time is exactly now already counts as due.
bool IsDue(const LocalNotification& notification) { return notification.FireTime <= Clock::LocalNow(); }

void Withdraw(int id, bool displayed) {
    Memory memory = Load();
    const auto found = memory.Notifications.find(id);
    // Each caller may only remove its own kind. For a notification due at 10:00, CancelScheduled
    // does nothing at 10:05, while RemoveDisplayed erases it. An unknown id is ignored, and the
    // file isn't written.
    if (found == memory.Notifications.end() || IsDue(found->second.Notification()) != displayed) return;
    memory.Notifications.erase(found);
    Save(memory);
}

}  // namespace

void Notifications::RegisterChannel(const NotificationChannel& channel) {
    Memory memory = Load();
    // Removing the old entry first keeps the ids unique, so registering a channel again updates
    // its name and description.
    std::erase_if(memory.Channels, [&channel](const auto& old) { return old.Id == channel.Id; });
    memory.Channels.push_back(channel);
    Save(memory);
}

void Notifications::Schedule(int id, const std::string& channelId, const LocalNotification& notification) {
    Memory memory = Load();
    const auto hasId = [&channelId](const auto& channel) { return channel.Id == channelId; };
    // This check comes before the map is touched, so an earlier notification with the same id
    // survives a failed call.
    if (std::none_of(memory.Channels.begin(), memory.Channels.end(), hasId)) {
        LogError("Notification {} is dropped: there is no channel \"{}\"", id, channelId);
        return;
    }
    memory.Notifications[id] = Entry(notification);
    Save(memory);
}

void Notifications::CancelScheduled(int id) { Withdraw(id, false); }
void Notifications::RemoveDisplayed(int id) { Withdraw(id, true); }

std::optional<LocalNotification> Notifications::Find(int id) {
    const Memory memory = Load();
    const auto found = memory.Notifications.find(id);
    return found == memory.Notifications.end() ? std::nullopt : std::optional(found->second.Notification());
}

NotificationStatus Notifications::Status(int id) {
    const auto notification = Find(id);
    if (!notification) return NotificationStatus::Unknown;
    return IsDue(*notification) ? NotificationStatus::Delivered : NotificationStatus::Scheduled;
}

}  // namespace engine
