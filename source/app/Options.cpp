#include "app/Options.h"

#include <algorithm>
#include <boost/algorithm/string/replace.hpp>
#include <charconv>
#include <fmt/format.h>
#include <iterator>
#include <string_view>

#include "engine/core/DateTime.h"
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

}  // namespace

std::string WriteMoment(engine::Moment moment) {
    return engine::DateTime{std::chrono::floor<std::chrono::seconds>(moment), engine::DateTime::Zone::Utc}.ToText();
}

namespace {

struct Option {
    std::string_view name, value;  // no value: it is said or not
    std::string_view says;
    void (*read)(Options& options, const std::string& value);
};

void ReadSize(Options& options, const std::string& size) {
    const auto cross = size.find('x');
    if (cross == size.npos) throw FormatException("--size wants WIDTHxHEIGHT");
    options.width = ReadNumber(size.substr(0, cross));
    options.height = ReadNumber(size.substr(cross + 1));
    options.sized = true;
    if (options.width < 100 || options.height < 100) throw FormatException("--size is too small");
}

void ReadProfile(Options& options, const std::string& item) {
    const auto equals = item.find('=');
    if (equals == item.npos) throw FormatException("--profile wants KEY=VALUE");
    options.profile.push_back({item.substr(0, equals), item.substr(equals + 1)});
}

constexpr Option table[] = {
    {"--level", "FILE", "straight into a level, given as a level text",
     [](Options& options, const std::string& value) { options.level = value; }},
    {"--scene", "NAME", "begins with a scene of content/scenes/, or shows a template of content/templates/",
     [](Options& options, const std::string& value) { options.scene = value; }},
    {"--data", "DIR",
     "keeps the player's progress there, and in log.txt what the game has to say of itself\n"
     "(~/.local/share/brisklane)",
     [](Options& options, const std::string& value) { options.data = value; }},
    {"--age", "YEARS",
     "a new player of this age is past the first questions and lessons; 0 begins with them\n"
     "(30 without a window, else 0)",
     [](Options& options, const std::string& value) { options.age = ReadNumber(value); }},
    {"--profile", "KEY=VALUE", "such a player has this, too, say CurrentMatchThreeLevel=30; may stand several times",
     ReadProfile},
    {"--link", "ADDRESS", "as if an advert or a message had opened the game by this link",
     [](Options& options, const std::string& value) { options.link = value; }},
    {"--size", "WxH",
     "the window's size in the desktop's units (as the player left it; at first as large as the\ndesktop allows)",
     ReadSize},
    {"--seed", "N", "the same pieces every time",
     [](Options& options, const std::string& value) { options.seed = ReadNumber(value); }},
    {"--now", "MOMENT", "begins at this moment, such as 2026-03-01T07:59:00Z",
     [](Options& options, const std::string& value) { options.now = engine::DateTime::Read(value).at; }},
    {"--services", "ADDRESS",
     "no game, but the maker's services for several of them, at an address such as 127.0.0.1:8480",
     [](Options& options, const std::string& value) { options.services = value; }},
    {"--tell", "", "the services alone print each request, who sent it, and what became of it",
     [](Options& options, const std::string&) { options.tell = true; }},
    {"--publish", "FOLDER", "no game, but new game data for all that ask the services; see the README",
     [](Options& options, const std::string& value) { options.publish = value; }},
    {"--take-back", "FILE",
     "takes back a published file, such as levels/12.txt, or \"all\"; may stand several times,\n"
     "for files that need each other",
     [](Options& options, const std::string& value) { options.takeBack.push_back(value); }},
    {"--variant", "NAME", "publishes it for players of this variant of an experiment only",
     [](Options& options, const std::string& value) { options.variant = value; }},
    {"--check", "FOLDER", "no game, but what can't work in the level texts of its folders levels and stages",
     [](Options& options, const std::string& value) { options.check = value; }},
    {"--headless", "", "no window; time runs as fast as the machine can step it",
     [](Options& options, const std::string&) { options.headless = true; }},
    {"--language", "CODE",
     "such as de; without it a scripted game speaks English, and a player's the language of the system",
     [](Options& options, const std::string& value) { options.language = value; }},
    {"--script", "FILE",
     "plays by commands, one a line (\"-\": from the standard input, as without a window); \"help\"\nlists them",
     [](Options& options, const std::string& value) { options.script = value; }},
    {"--help", "", "this list", [](Options& options, const std::string&) { options.help = true; }},
};

}  // namespace

Options Options::Read(int count, const char* const* arguments) {
    Options options;
    for (int index = 1; index < count; ++index) {
        const std::string_view name = arguments[index] == std::string_view("-h") ? "--help" : arguments[index];
        const auto option = std::ranges::find(table, name, &Option::name);
        if (option == std::end(table))
            throw FormatException(fmt::format("there is no option {}; ./play --help tells which there are", name));
        if (!option->value.empty() && ++index >= count) throw FormatException(fmt::format("{} wants a value", name));
        option->read(options, arguments[index]);
    }
    if (options.headless && options.script.empty()) options.script = "-";
    return options;
}

std::string Options::Help() {
    std::string help = "./play [options]   opens the game\n";
    for (const Option& option : table)
        help += fmt::format("  {:<20} {}\n", fmt::format("{} {}", option.name, option.value),
                            boost::replace_all_copy(std::string(option.says), "\n", "\n" + std::string(23, ' ')));
    return help;
}

}  // namespace brisklane
