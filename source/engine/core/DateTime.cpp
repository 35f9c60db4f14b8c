/*
 * Converts points in time to ISO 8601 text and back, for JSON and for logs. Reading goes once from
 * front to back through a Reader, which drops what it has consumed and throws JsonError at the
 * first mismatch. The result holds the time in UTC and the kind of zone that the text had. Writing
 * uses that kind to choose the suffix, and shifts the time to the device's zone first if it is
 * Local. The converters and the log texts build on these two functions.
 */
#include "engine/core/DateTime.h"

#include <fmt/core.h>

namespace engine {

using namespace std::chrono;

namespace {

class Reader {
public:
    explicit Reader(std::string_view text) : whole(text), rest(text) {}

    [[noreturn]] void Fail() const {
        throw JsonError(fmt::format("\"{}\" is not a valid time, such as 2026-03-01T07:59:00Z", whole));
    }
    bool AtEnd() const { return rest.empty(); }
    bool Take(char mark) {
        if (!rest.starts_with(mark)) return false;
        rest.remove_prefix(1);
        return true;
    }
    void Expect(char mark) {
        if (!Take(mark)) Fail();
    }
    // Takes exactly `count` digits, so "7:59" fails where an hour needs two.
    int Digits(std::size_t count, int most = 9999) {
        int number = 0;
        for (std::size_t i = 0; i < count; ++i) number = number * 10 + Digit();
        if (number > most) Fail();
        return number;
    }
    // Ignores everything below 100 ns.
    Ticks Fraction() {
        // At least one digit must follow the point. A second has 10,000,000 ticks, hence seven
        // digits: "5" is padded to 5000000 ticks, and "123456789" is cut to 1234567.
        std::int64_t ticks = Digit();
        int digits = 1;
        for (; !rest.empty() && rest[0] >= '0' && rest[0] <= '9'; ++digits) {
            const int digit = Digit();
            if (digits < 7) ticks = ticks * 10 + digit;
        }
        for (; digits < 7; ++digits) ticks *= 10;
        return Ticks(ticks);
    }

private:
    int Digit() {
        if (rest.empty() || rest[0] < '0' || rest[0] > '9') Fail();
        const int digit = rest[0] - '0';
        rest.remove_prefix(1);
        return digit;
    }

    std::string_view whole;
    std::string_view rest;
};

// `length` is that of the whole text: 4 characters are a year, 7 a year and a month, and a longer
// text must begin with a full date. Lengths in between, such as 5 or 8, fail because a separator
// or digit is missing.
sys_days ReadDate(Reader& reader, std::size_t length) {
    const year inYear(reader.Digits(4));
    month inMonth(1);
    day ofMonth(1);
    if (length > 4) {
        reader.Expect('-');
        inMonth = month(reader.Digits(2));
    }
    if (length > 7) {
        reader.Expect('-');
        ofMonth = day(reader.Digits(2));
    }
    const year_month_day date = inYear / inMonth / ofMonth;
    // Rejects days that the calendar lacks, such as 2026-02-30, and the year 0.
    if (!date.ok() || inYear < year(1)) reader.Fail();
    return date;
}

}  // namespace

std::string DateTime::ToText() const {
    const Ticks sinceEpoch = zone == Zone::Local ? Clock::ToLocal(at).time_since_epoch() : at.time_since_epoch();
    // Rounds down, not towards zero, so that the time of day isn't negative before 1970: one
    // second before the epoch is day -1 at 23:59:59.
    const auto days = floor<std::chrono::days>(sinceEpoch);
    const year_month_day date{sys_days(days)};
    const hh_mm_ss time(sinceEpoch - days);
    std::string text = fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}", static_cast<int>(date.year()),
                                   static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()),
                                   time.hours().count(), time.minutes().count(), time.seconds().count());
    if (time.subseconds().count() != 0) text += fmt::format(".{:07}", time.subseconds().count());
    if (zone == Zone::Utc) text += 'Z';
    if (zone == Zone::Local) {
        // The offset is local time minus UTC. Its sign is written separately, so -210 minutes
        // become "-03:30".
        const auto east = duration_cast<minutes>(sinceEpoch - at.time_since_epoch()).count();
        text += fmt::format("{}{:02}:{:02}", east < 0 ? '-' : '+', std::abs(east) / 60, std::abs(east) % 60);
    }
    return text;
}

DateTime DateTime::Read(std::string_view text) {
    Reader reader(text);
    DateTime read{ReadDate(reader, text.size())};
    if (reader.AtEnd()) return read;

    reader.Expect('T');
    read.at += hours(reader.Digits(2, 23));
    reader.Expect(':');
    read.at += minutes(reader.Digits(2, 59));
    reader.Expect(':');
    // A leap second, written as 60, is rejected.
    read.at += seconds(reader.Digits(2, 59));
    if (reader.Take('.')) read.at += reader.Fraction();

    if (reader.AtEnd()) return read;
    if (reader.Take('Z')) {
        read.zone = Zone::Utc;
    } else {
        const bool west = reader.Take('-');
        if (!west) reader.Expect('+');
        const minutes hoursEast = hours(reader.Digits(2, 23));
        reader.Expect(':');
        const minutes east = hoursEast + minutes(reader.Digits(2, 59));
        // An offset says how far the local time is ahead of UTC, so it is subtracted: 12:00+02:00
        // is stored as 10:00. The offset itself is not kept.
        read.at -= west ? -east : east;
        read.zone = Zone::Local;
    }
    if (!reader.AtEnd()) reader.Fail();
    return read;
}

std::string ToPlainText(UtcTime time) {
    // Whole seconds and the default zone None make ToText leave out the fraction and the suffix.
    std::string text = DateTime{floor<seconds>(time)}.ToText();
    text[text.find('T')] = ' ';
    return text;
}
// Relabels the local reading as UTC without converting it, so its digits are printed unchanged.
std::string ToPlainText(LocalTime time) { return ToPlainText(UtcTime(time.time_since_epoch())); }

Value JsonConverter<DateTime>::Write(const DateTime& time) { return time.ToText(); }

DateTime JsonConverter<DateTime>::Read(const Value& value) {
    const auto* text = value.As<std::string>();
    if (!text) throw JsonError("expected a time");
    return DateTime::Read(*text);
}

Value JsonConverter<UtcTime>::Write(UtcTime time) { return DateTime{time, DateTime::Zone::Utc}.ToText(); }

UtcTime JsonConverter<UtcTime>::Read(const Value& value) { return JsonConverter<DateTime>::Read(value).at; }

}  // namespace engine
