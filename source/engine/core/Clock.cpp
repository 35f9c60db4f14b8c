/*
 * Keeps game time, which Advance moves once per frame, and offers real time, wall time and uptime,
 * which it reads from the system. After UseManualTime, those three are computed from `manualTicks`
 * instead, so that Advance moves them as well. Other threads can read the atomics; the plain
 * variables from `gameTime` to `frame` have no such protection and belong to the thread that calls
 * Advance.
 */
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

// Atomic, because worker threads read them too.
std::atomic<bool> isManual = false;
std::atomic<std::int64_t> manualTicks = 0;
std::atomic<std::int64_t> startTicks = 0;
std::atomic<std::int64_t> clockShift = 0;
std::atomic<std::int64_t> simulatedSleep = 0;
// A day in minutes is more than any real offset from UTC, so it can stand for the device's own
// zone.
constexpr int deviceZone = 24 * 60;
std::atomic<int> zoneMinutes = deviceZone;
const Steady::time_point processStart = Steady::now();

double gameTime = 0;
double frameTime = 0;
double unscaledFrameTime = 0;
int pauses = 0;
long frame = 0;

minutes EastOfUtc(UtcTime time) {
    if (zoneMinutes != deviceZone) return minutes(zoneMinutes);
    const std::time_t seconds = floor<std::chrono::seconds>(time).time_since_epoch().count();
    std::tm local{};
    // Gives the offset that applies at `time`, not the current one, because summer time may change
    // it.
    localtime_r(&seconds, &local);
    return minutes(local.tm_gmtoff / 60);
}

}  // namespace

ScopedPause::ScopedPause() { ++pauses; }
ScopedPause::~ScopedPause() { --pauses; }

double Clock::GameTime() { return gameTime; }
float Clock::FrameTime() { return static_cast<float>(frameTime); }
float Clock::TimeScale() { return pauses > 0 ? 0 : 1; }

double Clock::RealTime() {
    if (isManual) return duration<double>(Ticks(manualTicks)).count();
    return duration<double>(Steady::now() - processStart).count();
}
float Clock::UnscaledFrameTime() { return static_cast<float>(unscaledFrameTime); }
long Clock::Frame() { return frame; }

UtcTime Clock::UtcNow() {
    if (isManual) return UtcTime(Ticks(startTicks + manualTicks + clockShift));
    return time_point_cast<Ticks>(system_clock::now()) + Ticks(clockShift);
}
LocalTime Clock::LocalNow() { return ToLocal(UtcNow()); }
LocalTime Clock::ToLocal(UtcTime time) { return LocalTime(time.time_since_epoch() + EastOfUtc(time)); }
milliseconds Clock::Uptime() {
    const auto simulated = duration_cast<milliseconds>(Ticks(simulatedSleep));
    if (isManual) return duration_cast<milliseconds>(Ticks(manualTicks)) + hours(1) + simulated;
    std::timespec sinceBoot{};
    clock_gettime(CLOCK_BOOTTIME, &sinceBoot);
    return seconds(sinceBoot.tv_sec) + duration_cast<milliseconds>(nanoseconds(sinceBoot.tv_nsec)) + simulated;
}

std::string Clock::BootId() {
    if (isManual) return std::to_string(startTicks);
    // Read only once. If the file can't be opened, the id stays empty.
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
    frameTime = (isManual ? seconds : std::min(seconds, 0.1)) * TimeScale();
    gameTime += frameTime;
    if (isManual) manualTicks += duration_cast<Ticks>(duration<double>(seconds)).count();
}

void Clock::UseManualTime(UtcTime start) {
    isManual = true;
    startTicks = start.time_since_epoch().count();
    manualTicks = clockShift = simulatedSleep = 0;
    // `pauses` isn't reset, because each living ScopedPause will still take 1 off it.
    gameTime = frameTime = unscaledFrameTime = 0;
    frame = 0;
}
void Clock::MoveWallClock(Ticks by) { clockShift += by.count(); }
// Moves the wall clock and the uptime together, while RealTime and GameTime stay put, as when a
// device sleeps.
void Clock::SimulateSleep(Ticks duration) {
    MoveWallClock(duration);
    simulatedSleep += duration.count();
}
void Clock::SetZone(std::optional<minutes> eastOfUtc) {
    zoneMinutes = eastOfUtc ? static_cast<int>(eastOfUtc->count()) : deviceZone;
}

}  // namespace engine
