#include <fmt/format.h>
#include <future>
#include <unistd.h>

#include "month/Fate.h"
#include "month/Player.h"
#include "month/Tables.h"

// Plays the real game for a month, and prints what it gave and took.
namespace {

using namespace month;

constexpr const char* help =
    "month [--days N] [--seed N] [--tell] [--faults]\n"
    "Plays the game from its first start on, N days (30), as two players would, and prints a page about the economy.\n"
    "  --faults  instead: the game dies, services fail and the clock jumps; all of the player's has to be there\n"
    "  --tell    what they tap, on the standard error\n";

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
    bool faults = false;
};

Options Read(int count, char** arguments) {
    Options options;
    for (int index = 1; index < count; ++index) {
        const std::string_view name = arguments[index];
        const bool hasValue = index + 1 < count;
        if (name == "--tell")
            options.tells = true;
        else if (name == "--faults")
            options.faults = true;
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

struct Month {
    Ledger ledger;
    int deaths = 0;
    std::vector<std::string> problems;
};

Month Play(const Character& character, const Options& options, bool isCursed) {
    const Folder folder;
    const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "brisklane";
    Fate fate(static_cast<std::uint32_t>(options.seed));
    const auto start = [&](const std::string& now) {
        return std::make_unique<Game>(
            Game::Start{program, folder.path, now, options.seed, isCursed ? fate.NextDeath() : ""});
    };
    Player player(character, start, static_cast<std::uint32_t>(options.seed));
    player.tells = options.tells;
    player.onDeath = [&](const auto& before, const auto& after) { fate.Compare(before, after); };
    player.onVisit = [&](Game& game) {
        if (isCursed)
            fate.Disturb(game);
        else
            game.Do("answer store bought");
    };
    for (int day = 0; day < options.days; ++day) {
        for (const int next : {evening, morning}) {
            player.PlaySession(levelsAVisit);
            player.RestUntil(next);
        }
        player.ledger.EndDay();
    }
    return {player.ledger, fate.deaths, fate.problems};
}

void PrintEconomy(const Options& options) {
    const auto play = [&](bool pays) { return std::async(std::launch::async, Play, Character{pays}, options, false); };
    auto freePlay = play(false), paidPlay = play(true);
    const Ledger free = freePlay.get().ledger, paying = paidPlay.get().ledger;
    fmt::print("# The economy over a month\n\n{}\n## Who pays nothing\n\n{}\n## Who pays a little\n\n{}\n", explanation,
               DailyTable(free), DailyTable(paying));
    fmt::print("## Coins\n\n{}", CoinsTable({{"pays nothing", &free}, {"pays a little", &paying}}));
}

// The same player with and without mishaps. True when all of the player's is there in the end.
bool BearFaults(const Options& options) {
    auto soundPlay = std::async(std::launch::async, Play, Character{true}, options, false);
    const Month cursed = Play({true}, options, true), sound = soundPlay.get();
    fmt::print("{}\n{}\n", DailyTable(cursed.ledger),
               CoinsTable({{"without faults", &sound.ledger}, {"with faults", &cursed.ledger}}));
    for (const std::string& problem : cursed.problems) fmt::print("{}\n", problem);
    fmt::print("The game died {} times; {} problems\n", cursed.deaths, cursed.problems.size());
    return cursed.problems.empty();
}

}  // namespace

int main(int count, char** arguments) {
    try {
        const Options options = Read(count, arguments);
        if (options.faults) return BearFaults(options) ? 0 : 1;
        PrintEconomy(options);
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
