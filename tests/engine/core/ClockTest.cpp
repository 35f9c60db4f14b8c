#include <cstdlib>
#include <ctime>

#include "engine/core/DateTime.h"
#include "engine/core/Json.h"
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

TEST_F(DeviceZone, FollowsDaylightSavingTime) {
    using namespace std::chrono;
    for (const auto& [day, east] : {std::pair{sys_days(2026y / 1 / 10), 1h}, std::pair{sys_days(2026y / 7 / 10), 2h}}) {
        const UtcTime noon = day + 12h;
        EXPECT_EQ(Clock::ToLocal(noon).time_since_epoch() - noon.time_since_epoch(), east);
    }
}

using ManualClock = kit::WorldTest;

TEST_F(ManualClock, UptimeIncludesSleepButIgnoresClockChanges) {
    using namespace std::chrono;
    const UtcTime now = Clock::UtcNow();
    const milliseconds uptime = Clock::Uptime();
    Clock::MoveWallClock(24h);
    EXPECT_EQ(Clock::Uptime(), uptime);
    Clock::SimulateSleep(1h);
    EXPECT_EQ(Clock::Uptime() - uptime, 1h);
    EXPECT_EQ(Clock::UtcNow() - now, 25h);
    EXPECT_EQ(Clock::RealTime(), 0);
}

TEST(DateTime, KeepsItsTimeAndItsFormat) {
    Clock::SetZone(std::chrono::minutes(60));
    const struct {
        const char *text, *written;
        bool sameAsNoon;
    } cases[] = {
        {"2024-03-05T12:00:00Z", "2024-03-05T12:00:00Z", true},
        {"2024-03-05T12:00:00", "2024-03-05T12:00:00", true},
        {"2024-03-05T14:00:00+02:00", "2024-03-05T13:00:00+01:00", true},
        {"2024-03-05T08:30:00.0-03:30", "2024-03-05T13:00:00+01:00", true},
        {"2024-03-05T12:00:00.1Z", "2024-03-05T12:00:00.1000000Z", false},
        {"2024-03-05T12:00:00.00000019Z", "2024-03-05T12:00:00.0000001Z", false},
        {"2024-02-29", "2024-02-29T00:00:00", false},
        {"2024-02", "2024-02-01T00:00:00", false},
        {"0001", "0001-01-01T00:00:00", false},
    };
    const DateTime noon = DateTime::Read("2024-03-05T12:00:00Z");
    for (const auto& one : cases) {
        const DateTime read = DateTime::Read(one.text);
        EXPECT_EQ(read.ToText(), one.written);
        EXPECT_EQ(read.at == noon.at, one.sameAsNoon) << one.text;
    }
    EXPECT_EQ(DateTime().ToText(), "0001-01-01T00:00:00");

    for (const char* wrong :
         {"", "2023-02-29", "2024-3-5", "2024-03-05T", "2024-03-05T24:00:00Z", "2024-03-05 12:00:00",
          "2024-03-05T12:00:00.Z", "2024-03-05T12:00:00Z ", "2024-03-05T12:00:00+0200", "0000"})
        EXPECT_THROW(DateTime::Read(wrong), JsonError) << wrong;
    Clock::SetZone(std::nullopt);
}
