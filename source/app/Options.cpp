#include "app/Options.h"

#include <charconv>
#include <fmt/format.h>

#include "engine/core/Exception.h"

namespace brisklane {

using engine::FormatException;

namespace {

int ReadNumber(std::string_view text) {
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size() || number < 0)
        throw FormatException("\"" + std::string(text) + "\" is not a whole number");
    return number;
}

engine::Moment ReadMoment(const std::string& text) {
    std::tm parts{};
    char zone = 0;
    if (std::sscanf(text.c_str(), "%d-%d-%dT%d:%d:%d%c", &parts.tm_year, &parts.tm_mon, &parts.tm_mday, &parts.tm_hour,
                    &parts.tm_min, &parts.tm_sec, &zone) != 7 ||
        zone != 'Z')
        throw FormatException("--now wants a moment like 2026-03-01T07:59:00Z");
    using namespace std::chrono;
    const year_month_day day{year(parts.tm_year), month(parts.tm_mon), std::chrono::day(parts.tm_mday)};
    if (!day.ok()) throw FormatException("there is no such day as in " + text);
    return sys_days(day) + hours(parts.tm_hour) + minutes(parts.tm_min) + seconds(parts.tm_sec);
}

}  // namespace

std::string WriteMoment(engine::Moment moment) {
    const auto now = std::chrono::floor<std::chrono::seconds>(moment);
    const auto day = std::chrono::floor<std::chrono::days>(now);
    const std::chrono::year_month_day date(day);
    const std::chrono::hh_mm_ss time(now - day);
    return fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}Z", static_cast<int>(date.year()),
                       static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()), time.hours().count(),
                       time.minutes().count(), time.seconds().count());
}

Options Options::Read(int count, const char* const* arguments) {
    Options options;
    for (int index = 1; index < count; ++index) {
        const std::string name = arguments[index];
        const auto value = [&]() -> std::string {
            if (++index >= count) throw FormatException(name + " wants a value");
            return arguments[index];
        };
        if (name == "--help" || name == "-h")
            options.help = true;
        else if (name == "--headless")
            options.headless = true;
        else if (name == "--scene")
            options.scene = value();
        else if (name == "--script")
            options.script = value();
        else if (name == "--level")
            options.level = value();
        else if (name == "--data")
            options.data = value();
        else if (name == "--services")
            options.services = value();
        else if (name == "--publish")
            options.publish = value();
        else if (name == "--check")
            options.check = value();
        else if (name == "--variant")
            options.variant = value();
        else if (name == "--age")
            options.age = ReadNumber(value());
        else if (name == "--profile") {
            const std::string item = value();
            const auto equals = item.find('=');
            if (equals == item.npos) throw FormatException("--profile wants KEY=VALUE");
            options.profile.push_back({item.substr(0, equals), item.substr(equals + 1)});
        } else if (name == "--link")
            options.link = value();
        else if (name == "--language")
            options.language = value();
        else if (name == "--seed")
            options.seed = ReadNumber(value());
        else if (name == "--now")
            options.now = ReadMoment(value());
        else if (name == "--size") {
            const std::string size = value();
            const auto cross = size.find('x');
            if (cross == size.npos) throw FormatException("--size wants WIDTHxHEIGHT");
            options.width = ReadNumber(size.substr(0, cross));
            options.height = ReadNumber(size.substr(cross + 1));
            options.sized = true;
            if (options.width < 100 || options.height < 100) throw FormatException("--size is too small");
        } else {
            throw FormatException("there is no option " + name + "; ./play --help tells which there are");
        }
    }
    if (options.headless && options.script.empty()) options.script = "-";
    return options;
}

const char* Options::Help() {
    return R"(./play [options]   opens the game
  --level FILE       straight into a level, given as a level text
  --scene NAME       begins with a scene of content/scenes/, or shows a template of content/templates/
  --data DIR         keeps the player's progress there, and in log.txt what the game has to say of itself
                     (~/.local/share/brisklane)
  --age YEARS        a new player of this age is past the first questions and lessons; 0 begins with them (30 without a window, else 0)
  --profile KEY=VALUE such a player has this, too, say CurrentMatchThreeLevel=30; may stand several times
  --link ADDRESS     as if an advert or a message had opened the game by this link
  --size WxH         the window's size in pixels (as the player left it; at first as large as the desktop allows)
  --seed N           the same pieces every time
  --now MOMENT       begins at this moment, such as 2026-03-01T07:59:00Z
  --services ADDRESS no game, but the maker's services for several of them, at an address such as 127.0.0.1:8480
  --publish FOLDER   no game, but new game data for all that ask the services; see the README
  --variant NAME     publishes it for players of this variant of an experiment only
  --check FOLDER     no game, but what can't work in the level texts of its folders levels and stages
  --headless         no window; time runs as fast as the machine can step it
  --language CODE    such as de; without it a scripted game speaks English, and a player's the language of the system
  --script FILE      plays by commands, one a line ("-": from the standard input, as without a window); "help" lists them
)";
}

}  // namespace brisklane
