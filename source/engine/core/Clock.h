#pragma once

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdint>
#include <optional>
#include <string>

namespace engine {

using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
// A moment in universal time, and one read off the device's clock on the wall.
using Moment = std::chrono::sys_time<Ticks>;
using LocalMoment = std::chrono::local_time<Ticks>;

// Numbers of files and servers may be any: it stops at ten thousand years, with which moments can still be reckoned.
template <class Period>
Ticks ToTicks(std::chrono::duration<double, Period> length) {
    constexpr double most = 10'000 * 366.0 * 86'400 * Ticks::period::den;
    const double ticks = std::chrono::duration<double, Ticks::period>(length).count();
    return Ticks(std::isnan(ticks) ? 0 : std::llrint(std::clamp(ticks, -most, most)));
}
inline Ticks ToTicks(double seconds) { return ToTicks(std::chrono::duration<double>(seconds)); }

// The one clock. Frames advance it; tests and the remote hand drive it without waiting.
class Clock {
public:
    static constexpr double fixedStep = 0.02;

    // Game time.
    static double GameTime();
    static float FrameTime();
    static float TimeScale();  // 0 while a ScopedPause lives, else 1

    // Real time since the start, in seconds. Within a frame it goes on, except while driven.
    static double RealTime();
    static float UnscaledFrameTime();
    static long Frame();

    // Safe on every thread. The wall clock can be changed by the player, the uptime cannot; it goes on while the device
    // sleeps, as the wall clock does and the other times don't.
    static Moment UtcNow();
    static LocalMoment LocalNow();
    static LocalMoment ToLocal(Moment moment);
    static std::chrono::milliseconds Uptime();
    // A name for the time since the device was last started. Empty where the system tells none.
    static std::string DeviceStart();

    // Begins the next frame, `seconds` of real time after the last.
    static void Advance(double seconds);
    // Begins anew; from now on time passes only through Advance.
    static void UseManualTime(Moment start);
    // As if the device's owner had set its clock.
    static void MoveWallClock(Ticks by);
    // As if the device had slept.
    static void SimulateSleep(Ticks duration);
    // None: the device's own, with its summer time.
    static void SetZone(std::optional<std::chrono::minutes> eastOfUtc);
};

}  // namespace engine
