/*
 * Turns the command line into `Options`, and prints the help and the version. Each option is a row
 * of one table, with its name, the placeholder of its value, its description and a function that
 * stores the value. `Read` finds rows by name and calls their functions in the order of the
 * arguments, so a repeated option replaces its earlier value unless its function appends to a
 * list. `Help` prints the same rows, so a new option needs a row here and usually a field in
 * `Options`.
 */
#include "app/Options.h"

#include <algorithm>
#include <boost/algorithm/string/replace.hpp>
#include <fmt/format.h>
#include <fmt/ranges.h>
#include <iterator>
#include <limits>
#include <string_view>

#include "engine/core/DateTime.h"
#include "engine/core/Exception.h"
#include "engine/data/Publication.h"
#include "engine/device/Device.h"
#include "engine/scene/ReadText.h"
#include "game/texts/Languages.h"

namespace brisklane {

using engine::FormatException;

namespace {

// The limits fit an `int`, so the cast loses nothing: the largest number is 2147483647, and
// negative ones are out of range.
int ReadNumber(std::string_view text) {
    return static_cast<int>(engine::ReadWholeNumber(text, 0, std::numeric_limits<int>::max()));
}

}  // namespace

std::string FormatUtcTime(engine::UtcTime moment) {
    // Rounds down to whole seconds, so 07:59:00.9 becomes 07:59:00.
    return engine::DateTime{std::chrono::floor<std::chrono::seconds>(moment), engine::DateTime::Zone::Utc}.ToText();
}

namespace {

struct Option {
    std::string_view name, value;  // no `value`: the option is a switch
    std::string_view description;
    // A plain function pointer is enough, because the lambdas in the table capture nothing. That
    // also lets the table be `constexpr`.
    void (*read)(Options& options, const std::string& value);
};

// For "720x1280" the cross is at 3, which gives 720 and 1280. `sized` tells a size that was asked
// for from the same numbers as defaults.
void ReadSize(Options& options, const std::string& size) {
    const auto cross = size.find('x');
    if (cross == size.npos) throw FormatException("expected WIDTHxHEIGHT, such as 720x1280");
    options.width = ReadNumber(size.substr(0, cross));
    options.height = ReadNumber(size.substr(cross + 1));
    options.sized = true;
    if (options.width < 100 || options.height < 100) throw FormatException("expected at least 100x100");
}

void ReadProfile(Options& options, const std::string& item) {
    // Splits at the first equals sign, so the value may contain more of them: "A=b=c" sets A to
    // "b=c", and "A=" sets it to an empty text.
    const auto equals = item.find('=');
    if (equals == item.npos) throw FormatException("expected KEY=VALUE");
    options.profile.push_back({item.substr(0, equals), item.substr(equals + 1)});
}

void ReadLanguage(Options& options, const std::string& code) {
    std::vector<std::string_view> codes;
    for (const Language& language : languages) codes.push_back(language.code);
    // Only the part before an underscore must be a known language. With "de" in the list, "de_AT"
    // passes too, and is stored whole.
    if (std::ranges::count(codes, code.substr(0, code.find('_'))) == 0)
        throw FormatException(fmt::format("expected {}, not {}", fmt::join(codes, ", "), code));
    options.language = code;
}

// --help lists the rows in this order. Begin further lines of a description without spaces,
// because `Help` indents them.
constexpr Option table[] = {
    {"--level", "FILE", "plays this level text on its own, such as content/levels/12.txt",
     [](Options& options, const std::string& value) { options.level = value; }},
    {"--scene", "NAME", "starts with a scene of content/scenes/, or shows a template of content/templates/",
     [](Options& options, const std::string& value) { options.scene = value; }},
    {"--data", "FOLDER",
     "stores the player's progress and the log (log.txt) in this folder\n"
     "(default: ~/.local/share/brisklane, or a temporary folder for scripts)",
     [](Options& options, const std::string& value) { options.data = value; }},
    {"--age", "YEARS",
     "age of a new player, who skips the first questions and tutorials; 0 begins with them\n"
     "(default: 30 for scripts, otherwise 0)",
     [](Options& options, const std::string& value) { options.age = ReadNumber(value); }},
    {"--profile", "KEY=VALUE",
     "sets a value in a new player's profile, such as CurrentMatchThreeLevel=30; can be repeated", ReadProfile},
    {"--link", "ADDRESS", "starts as if the player had followed this link in an ad or a message",
     [](Options& options, const std::string& value) { options.link = value; }},
    {"--size", "WIDTHxHEIGHT",
     "window size in the desktop's units (default: the last size, or 720x1280 with --headless)", ReadSize},
    {"--seed", "N", "random seed: the same seed brings the same pieces every time",
     [](Options& options, const std::string& value) { options.seed = ReadNumber(value); }},
    {"--now", "TIME", "starts at this time, such as 2026-03-01T07:59:00Z",
     [](Options& options, const std::string& value) { options.now = engine::DateTime::Read(value).at; }},
    {"--services", "ADDRESS", "runs only a game server, for several games, at an address such as 127.0.0.1:8480",
     [](Options& options, const std::string& value) { options.services = value; }},
    {"--tell", "", "with --services: prints each request, who sent it, and the result",
     [](Options& options, const std::string&) { options.tell = true; }},
    {"--control", "COMMAND", "sends a command to that server, such as \"export PLAYER\"; see docs/operating.md",
     [](Options& options, const std::string& value) { options.control = value; }},
    {"--publish", "FOLDER",
     "publishes the game data in this folder, or a single document, for all players, without starting\n"
     "the game; see docs/publishing.md",
     [](Options& options, const std::string& value) { options.publish = value; }},
    {"--take-back", "FILE",
     "withdraws a published file, such as levels/12.txt, or \"all\"; can be repeated, for files that\n"
     "need each other",
     [](Options& options, const std::string& value) { options.takeBack.push_back(value); }},
    {"--variant", "NAME", "with --publish or --take-back: only for players of this variant of an experiment",
     [](Options& options, const std::string& value) { options.variant = value; }},
    {"--check", "FOLDER",
     "checks the documents, levels and texts in FOLDER, such as content, and the screens of the game",
     [](Options& options, const std::string& value) { options.check = value; }},
    {"--headless", "", "runs without a window, and as fast as the machine can",
     [](Options& options, const std::string&) { options.headless = true; }},
    {"--language", "CODE", "language, such as de (default: the system's language; English for scripts)", ReadLanguage},
    {"--script", "FILE",
     "runs the commands in a file, one per line; \"-\" reads them from the standard input, which is\n"
     "the default with --headless; the command \"help\" lists all commands",
     [](Options& options, const std::string& value) { options.script = value; }},
    {"--version", "", "prints the version and the date of this build",
     [](Options& options, const std::string&) { options.version = true; }},
    {"--help", "", "prints this list", [](Options& options, const std::string&) { options.help = true; }},
};

}  // namespace

Options Options::Read(int count, const char* const* arguments) {
    Options options;
    options.given = fmt::format("{}", fmt::join(arguments + 1, arguments + count, " "));
    for (int index = 1; index < count; ++index) {
        // Compares the texts, not the pointers. From here on, -h is the same as --help, also in
        // messages.
        const std::string_view name = arguments[index] == std::string_view("-h") ? "--help" : arguments[index];
        // The whole argument must match, so a value has to be an argument of its own: "--seed 5"
        // works, but "--seed=5" is an unknown option.
        const auto option = std::ranges::find(table, name, &Option::name);
        if (option == std::end(table))
            throw FormatException(fmt::format("unknown option {}; ./play --help lists all options", name));
        // Moves on to the value, but only for options that have one. The next argument is taken
        // whatever it looks like, even if it starts with dashes. A missing or empty one is an
        // error.
        if (!option->value.empty() && (++index >= count || !*arguments[index]))
            throw FormatException(fmt::format("{} needs a value: {}", name, option->value));
        try {
            // A switch hasn't moved the index, so its function gets the option's own name and
            // ignores it.
            option->read(options, arguments[index]);
        } catch (const engine::Exception& error) {
            // Puts the option in front, because the reading functions don't know it: "--size:
            // expected at least 100x100".
            throw FormatException(fmt::format("{}: {}", name, error.what()));
        }
    }
    // Done after the loop, so that it doesn't matter whether --script comes before or after
    // --headless.
    if (options.headless && options.script.empty()) options.script = "-";
    return options;
}

std::string Options::Version() {
    return fmt::format("Brisklane {} of {}", engine::Device::Facts().AppVersion,
                       FormatUtcTime(engine::UtcTime(std::chrono::seconds(engine::ReleaseDate()))));
}

std::string Options::Help() {
    std::string help = "./play [options]   opens the game\n";
    // The 23 spaces are the 2 before the name, the 20 of its column and the 1 after it, so further
    // lines start below the description. A name and placeholder of more than 20 characters would
    // push its first line to the right.
    for (const Option& option : table)
        help +=
            fmt::format("  {:<20} {}\n", fmt::format("{} {}", option.name, option.value),
                        boost::replace_all_copy(std::string(option.description), "\n", "\n" + std::string(23, ' ')));
    return help;
}

}  // namespace brisklane
