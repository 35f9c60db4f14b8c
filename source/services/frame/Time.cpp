#include "services/frame/Time.h"

#include <fmt/chrono.h>

#include "engine/core/Clock.h"
#include "engine/core/DateTime.h"
#include "engine/core/WrongClock.h"

namespace services {

using namespace std::chrono;

std::int64_t Now() { return floor<seconds>(engine::Clock::UtcNow()).time_since_epoch().count(); }

bool NeverWas(std::int64_t happened) { return engine::NeverWas(sys_seconds(seconds(happened))); }

std::string ToIso(std::int64_t moment) {
    return engine::DateTime{sys_seconds(seconds(moment)), engine::DateTime::Zone::Utc}.ToText();
}

std::string ToWebDate(std::int64_t moment) {
    return fmt::format("{:%a, %d %b %Y %H:%M:%S} GMT", fmt::gmtime(static_cast<std::time_t>(moment)));
}

std::int64_t FromIso(std::string_view text) {
    return floor<seconds>(engine::DateTime::Read(text).at).time_since_epoch().count();
}

std::string IsoColumn(const std::string& column) {
    return "strftime('%Y-%m-%dT%H:%M:%SZ', " + column + ", 'unixepoch')";
}

}  // namespace services
