#include <fmt/format.h>
#include <future>
#include <unistd.h>

#include "month/Player.h"
#include "month/Tables.h"

// Plays the real game for a month, and prints what it gave and took.
namespace {

using namespace month;

constexpr const char* help =
    "month [--days N] [--seed N] [--tell]\n"
    "Plays the game from its first start on, N days (30), as two players would, and prints a page about the economy.\n"
    "  --tell  what they tap, on the standard error\n";

constexpr const char* explanation =
    "`month` has made this; the README tells how. Two simulated players of middling skill come in the morning and in\n"
    "the evening, try three levels each time, and take whatever the game offers them for nothing; a lost level that\n"
    "was nearly won they save for coins or an advert. One of them pays a little: for the season pass, and for the\n"
    "smallest pack of coins when a level is to be saved and nothing is left. \"Out of lives\" counts visits that ended\n"
    "so; a life comes back in half an hour.\n";

constexpr int levelsAVisit = 3;
constexpr int morning = 8;
constexpr int evening = 19;

struct Options {
    int days = 30;
    int seed = 1;
    bool tells = false;
};

Options Read(int count, char** arguments) {
    Options options;
    for (int index = 1; index < count; ++index) {
        const std::string_view name = arguments[index];
        const bool hasValue = index + 1 < count;
        if (name == "--tell")
            options.tells = true;
        else if (name == "--days" && hasValue)
            options.days = std::atoi(arguments[++index]);
        else if (name == "--seed" && hasValue)
            options.seed = std::atoi(arguments[++index]);
        else
            throw engine::FormatException(help);
    }
    return options;
}

struct Folder {
    const std::filesystem::path path = [] {
        std::string name = (std::filesystem::temp_directory_path() / "brisklane-month-XXXXXX").string();
        if (!mkdtemp(name.data())) throw engine::Exception("No temporary folder can be made");
        return name;
    }();
    ~Folder() { std::filesystem::remove_all(path); }
};

Ledger PlayMonth(const Character& character, const Options& options) {
    const Folder folder;
    const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "brisklane";
    const auto begin = [&] {
        return std::make_unique<Game>(Game::Start{program, folder.path, "2026-03-02T08:00:00Z", options.seed, {}});
    };
    Player player(character, begin, static_cast<std::uint32_t>(options.seed));
    player.tells = options.tells;
    for (int day = 0; day < options.days; ++day) {
        for (const int next : {evening, morning}) {
            player.PlaySession(levelsAVisit);
            player.RestUntil(next);
        }
        player.ledger.EndDay();
    }
    return player.ledger;
}

}  // namespace

int main(int count, char** arguments) {
    try {
        const Options options = Read(count, arguments);
        const auto play = [&](bool pays) {
            return std::async(std::launch::async, PlayMonth, Character{.pays = pays}, options);
        };
        auto freePlay = play(false), paidPlay = play(true);
        const Ledger free = freePlay.get(), paying = paidPlay.get();
        fmt::print("# The economy over a month\n\n{}\n## Who pays nothing\n\n{}\n## Who pays a little\n\n{}\n", explanation,
                   DailyTable(free), DailyTable(paying));
        fmt::print("## Coins\n\n{}", CoinsTable({{"pays nothing", &free}, {"pays a little", &paying}}));
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
