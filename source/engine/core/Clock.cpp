#include "engine/core/Clock.h"

#include <algorithm>
#include <atomic>
#include <ctime>
#include <fstream>

#include "engine/core/ScopedPause.h"

namespace engine {
namespace {

using namespace std::chrono;
using Steady = steady_clock;

// Atomic, because worker threads read them too
std::atomic<bool> driven = false;
std::atomic<std::int64_t> drivenTicks = 0;
std::atomic<std::int64_t> startTicks = 0;
std::atomic<std::int64_t> moved = 0;
std::atomic<std::int64_t> slept = 0;
constexpr int deviceZone = 24 * 60;
std::atomic<int> zoneMinutes = deviceZone;
const Steady::time_point processStart = Steady::now();

double gameTime = 0;
double frameTime = 0;
double unscaledFrameTime = 0;
int standStills = 0;
long frame = 0;

minutes EastOfUtc(Moment moment) {
    if (zoneMinutes != deviceZone) return minutes(zoneMinutes);
    const std::time_t seconds = floor<std::chrono::seconds>(moment).time_since_epoch().count();
    std::tm local{};
    localtime_r(&seconds, &local);
    return minutes(local.tm_gmtoff / 60);
}

}  // namespace

ScopedPause::ScopedPause() { ++standStills; }
ScopedPause::~ScopedPause() { --standStills; }

double Clock::GameTime() { return gameTime; }
float Clock::FrameTime() { return static_cast<float>(frameTime); }
float Clock::TimeScale() { return standStills > 0 ? 0 : 1; }

double Clock::RealTime() {
    if (driven) return duration<double>(Ticks(drivenTicks)).count();
    return duration<double>(Steady::now() - processStart).count();
}
float Clock::UnscaledFrameTime() { return static_cast<float>(unscaledFrameTime); }
long Clock::Frame() { return frame; }

Moment Clock::UtcNow() {
    if (driven) return Moment(Ticks(startTicks + drivenTicks + moved));
    return time_point_cast<Ticks>(system_clock::now()) + Ticks(moved);
}
LocalMoment Clock::LocalNow() { return ToLocal(UtcNow()); }
LocalMoment Clock::ToLocal(Moment moment) { return LocalMoment(moment.time_since_epoch() + EastOfUtc(moment)); }
milliseconds Clock::Uptime() {
    const auto simulated = duration_cast<milliseconds>(Ticks(slept));
    if (driven) return duration_cast<milliseconds>(Ticks(drivenTicks)) + hours(1) + simulated;
    std::timespec sinceBoot{};
    clock_gettime(CLOCK_BOOTTIME, &sinceBoot);
    return seconds(sinceBoot.tv_sec) + duration_cast<milliseconds>(nanoseconds(sinceBoot.tv_nsec)) + simulated;
}

std::string Clock::DeviceStart() {
    if (driven) return std::to_string(startTicks);
    static const std::string start = [] {
        std::string id;
        std::ifstream("/proc/sys/kernel/random/boot_id") >> id;
        return id;
    }();
    return start;
}

void Clock::Advance(double seconds) {
    ++frame;
    unscaledFrameTime = seconds;
    // After a long stall, limit the step so that the game doesn't leap. Manual time always counts in full.
    frameTime = (driven ? seconds : std::min(seconds, 0.1)) * TimeScale();
    gameTime += frameTime;
    if (driven) drivenTicks += duration_cast<Ticks>(duration<double>(seconds)).count();
}

void Clock::UseManualTime(Moment start) {
    driven = true;
    startTicks = start.time_since_epoch().count();
    drivenTicks = moved = slept = 0;
    gameTime = frameTime = unscaledFrameTime = 0;
    frame = 0;
}
void Clock::MoveWallClock(Ticks by) { moved += by.count(); }
void Clock::SimulateSleep(Ticks duration) {
    MoveWallClock(duration);
    slept += duration.count();
}
void Clock::SetZone(std::optional<minutes> eastOfUtc) {
    zoneMinutes = eastOfUtc ? static_cast<int>(eastOfUtc->count()) : deviceZone;
}

}  // namespace engine
