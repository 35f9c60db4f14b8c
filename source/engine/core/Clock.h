#pragma once

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdint>
#include <optional>
#include <string>

namespace engine {

using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
using UtcTime = std::chrono::sys_time<Ticks>;
using LocalTime = std::chrono::local_time<Ticks>;  // in the device's time zone

// Limits the result to ±10,000 years, so that any number from a file or a server can safely be added to a time.
template <class Period>
Ticks ToTicks(std::chrono::duration<double, Period> length) {
    constexpr double most = 10'000 * 366.0 * 86'400 * Ticks::period::den;
    const double ticks = std::chrono::duration<double, Ticks::period>(length).count();
    return Ticks(std::isnan(ticks) ? 0 : std::llrint(std::clamp(ticks, -most, most)));
}
inline Ticks ToTicks(double seconds) { return ToTicks(std::chrono::duration<double>(seconds)); }

// The game's clock. Tests and scripts can advance it without waiting.
class Clock {
public:
    static constexpr double fixedStep = 0.02;

    // Game time in seconds. It advances once per frame, and stops while a ScopedPause lives.
    static double GameTime();
    static float FrameTime();
    static float TimeScale();  // 0 while paused, otherwise 1

    // Real time in seconds since the start. It also advances during a frame, unless UseManualTime has been called.
    static double RealTime();
    static float UnscaledFrameTime();
    static long Frame();

    // Safe on every thread. The player can change the wall clock, but not the uptime. Both keep running while the
    // device sleeps, unlike GameTime and RealTime.
    static UtcTime UtcNow();
    static LocalTime LocalNow();
    static LocalTime ToLocal(UtcTime time);
    static std::chrono::milliseconds Uptime();
    // Identifies the current boot of the device. Empty if the system doesn't provide an id.
    static std::string BootId();

    // Begins the next frame, `seconds` of real time after the last one.
    static void Advance(double seconds);
    // Resets all times. From now on, time passes only through Advance.
    static void UseManualTime(UtcTime start);
    static void MoveWallClock(Ticks by);
    static void SimulateSleep(Ticks duration);
    // With std::nullopt, uses the device's own time zone.
    static void SetZone(std::optional<std::chrono::minutes> eastOfUtc);
};

}  // namespace engine
