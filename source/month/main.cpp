#include <fmt/format.h>
#include <unistd.h>

#include "month/Player.h"

// Plays the real game for a month, and prints what it gave and took.
namespace {

using namespace month;

constexpr int levelsASession = 3;

struct Folder {
    const std::filesystem::path path = [] {
        std::string name = (std::filesystem::temp_directory_path() / "brisklane-month-XXXXXX").string();
        if (!mkdtemp(name.data())) throw engine::Exception("No temporary folder can be made");
        return name;
    }();
    ~Folder() { std::filesystem::remove_all(path); }
};

void PlayMonth(const Character& character, int days, int seed, bool tells) {
    const Folder folder;
    const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "brisklane";
    Player player(character, [&] {
        return std::make_unique<Game>(Game::Start{program, folder.path, "2026-03-02T08:00:00Z", seed, {}});
    }, static_cast<std::uint32_t>(seed));
    player.tells = tells;
    fmt::print("| day | levels won | next | coins | supplies | boosters | lives | MB |\n| ---: | ---: | ---: | ---: | ---: | ---: | ---: | ---: |\n");
    for (int day = 1; day <= days; ++day) {
        player.PlaySession(levelsASession);
        player.RestUntil(19);
        player.PlaySession(levelsASession);
        player.RestUntil(8);
        player.ledger.EndDay();
        const Day& last = player.ledger.Days().back();
        const auto flow = [](const Flow& one, int left) { return fmt::format("+{} −{} = {}", one.earned, one.spent, left); };
        int boosters = 0;
        for (const auto& [name, count] : last.end.boosters) boosters += count;
        fmt::print("| {} | {}/{} | {} | {} | {} | {} | {} | {:.1f} |\n", day, last.won, last.tried, last.end.level,
                   flow(last.coins, last.end.coins), flow(last.supplies, last.end.supplies), flow(last.boosters, boosters),
                   flow(last.lives, last.end.lives), player.CurrentGame().Memory() / 1e6);
        std::fflush(stdout);
    }
    for (const auto& [occasion, flow] : player.ledger.CoinsByOccasion())
        fmt::print("| {} | {} | {} |\n", occasion, flow.earned, flow.spent);
}

}  // namespace

int main(int count, char** arguments) {
    try {
        int days = 30, seed = 1;
        bool tells = false;
        for (int i = 1; i < count; ++i) {
            const std::string_view name = arguments[i];
            if (name == "--tell")
                tells = true;
            else if (name == "--days" && i + 1 < count)
                days = std::atoi(arguments[++i]);
            else if (name == "--seed" && i + 1 < count)
                seed = std::atoi(arguments[++i]);
        }
        PlayMonth({.name = "free"}, days, seed, tells);
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
