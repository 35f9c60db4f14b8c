/*
 * Checks what a device keeps in its data folder, namely its id and its notifications, and how
 * notifications change their status. The clock is moved by hand, so no test has to wait for a
 * delivery.
 */
#include "engine/data/DataFolder.h"
#include "engine/device/Device.h"
#include "engine/device/Notifications.h"
#include "tests/kit/UnreadableFile.h"
#include "tests/kit/WorldTest.h"

using namespace engine;

using DeviceTest = kit::WorldTest;

TEST_F(DeviceTest, KeepsItsIdInTheDataFolder) {
    const std::string id = Device::UniqueId();
    EXPECT_EQ(id.size(), 32u);
    // The id belongs to the folder: another root gives another id, and going back gives the first
    // one again.
    DataFolder::SetRoot(data.folder / "another device");
    EXPECT_NE(Device::UniqueId(), id);
    DataFolder::SetRoot(data.folder);
    EXPECT_EQ(Device::UniqueId(), id);
    EXPECT_GT(Device::Facts().CpuThreads, 0);
    Device::SetOffline(true);
    EXPECT_EQ(Device::InternetReachability(), Reachability::None);
    // The switch is static and would stay on for later tests.
    Device::SetOffline(false);
}

TEST_F(DeviceTest, UnreadableNotificationsAreNotLost) {
    Notifications::RegisterChannel({"channel", "Default", "Generic"});
    Notifications::Schedule(1, "channel", {.Title = "Lives", .FireTime = Clock::LocalNow() + std::chrono::hours(1)});
    {
        const kit::UnreadableFile unreadable(data.folder / "notifications.json");
        // Registering a channel changes the stored list. Writing it while the earlier list can't
        // be read would lose notification 1.
        Notifications::RegisterChannel({"other", "Other", "Other"});
        EXPECT_TRUE(unreadable.IsUntouched());
    }
    EXPECT_EQ(Notifications::Status(1), NotificationStatus::Scheduled);
}

TEST_F(DeviceTest, NotificationsArriveOnTimeAndCanBeCancelled) {
    const auto in = [](int seconds) {
        return LocalNotification{
            "Lives", "Full again", "icon", {1, 0, 0, 1}, Clock::LocalNow() + std::chrono::seconds(seconds)};
    };
    Notifications::Schedule(1, "channel", in(10));
    EXPECT_TRUE(log.Has("Notification 1 is dropped: there is no channel \"channel\""));
    Notifications::RegisterChannel({"channel", "Default", "Generic"});
    Notifications::Schedule(1, "channel", in(10));
    Notifications::Schedule(2, "channel", in(20));
    Notifications::CancelScheduled(2);
    EXPECT_EQ(Notifications::Status(1), NotificationStatus::Scheduled);
    EXPECT_EQ(Notifications::Status(2), NotificationStatus::Unknown);
    // This concerns delivered notifications, so notification 1 stays scheduled and still arrives
    // below.
    Notifications::RemoveDisplayed(1);

    // Reaches the time of notification 1, ten seconds after it was scheduled. From then on,
    // RemoveDisplayed takes it away and CancelScheduled has no effect.
    Clock::MoveWallClock(std::chrono::seconds(10));
    EXPECT_EQ(Notifications::Status(1), NotificationStatus::Delivered);
    EXPECT_EQ(Notifications::Find(1)->Text, "Full again");
    Notifications::CancelScheduled(1);
    EXPECT_EQ(Notifications::Status(1), NotificationStatus::Delivered) << "too late to cancel";
    Notifications::RemoveDisplayed(1);
    EXPECT_EQ(Notifications::Status(1), NotificationStatus::Unknown);
}
