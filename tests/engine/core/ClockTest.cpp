#include <cstdlib>
#include <ctime>

#include "tests/kit/WorldTest.h"

using namespace engine;

namespace {

class DeviceZone : public kit::WorldTest {
protected:
    DeviceZone() {
        setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
        tzset();
        Clock::SetZone(std::nullopt);
    }
    ~DeviceZone() override {
        unsetenv("TZ");
        tzset();
    }
};

}  // namespace

TEST_F(DeviceZone, FollowsSummerTime) {
    using namespace std::chrono;
    for (const auto& [day, east] : {std::pair{sys_days(2026y / 1 / 10), 1h}, std::pair{sys_days(2026y / 7 / 10), 2h}}) {
        const Moment noon = day + 12h;
        EXPECT_EQ(Clock::ToLocal(noon).time_since_epoch() - noon.time_since_epoch(), east);
    }
}

using DrivenClock = kit::WorldTest;

TEST_F(DrivenClock, UptimeCountsSleepButNoChangeOfTheWallClock) {
    using namespace std::chrono;
    const Moment now = Clock::UtcNow();
    const milliseconds uptime = Clock::Uptime();
    Clock::MoveWallClock(24h);
    EXPECT_EQ(Clock::Uptime(), uptime);
    Clock::Sleep(1h);
    EXPECT_EQ(Clock::Uptime() - uptime, 1h);
    EXPECT_EQ(Clock::UtcNow() - now, 25h);
    EXPECT_EQ(Clock::RealTime(), 0);
}
