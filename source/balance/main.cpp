#include <algorithm>
#include <boost/describe/enum_to_string.hpp>
#include <filesystem>
#include <fmt/core.h>
#include <fstream>
#include <regex>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>
#include <vector>

#include "board/goals/BonusPhase.h"
#include "board/level_text/LevelConfig.h"
#include "engine/core/Clock.h"
#include "engine/data/Files.h"
#include "playtest/LevelCheck.h"
#include "playtest/PlaytestResult.h"
#include "playtest/Sandbox.h"

namespace {

using namespace brisklane;

constexpr const char* help =
    "balance [--games N] [--stars] PLACE...\n"
    "Plays a level text, or all in a folder, N times each (500) like a player of average skill. Prints tables.\n"
    "--stars also writes new scores for one, two and three stars into the texts: a quarter of the wins get one\n"
    "star, a quarter three. In early levels, which don't reward leftover moves, every win gets three stars.\n";

constexpr const char* explanation =
    "`balance` generates this page. [Balancing](balancing.md) explains the columns, and how to write it again.\n";

constexpr const char* tableHead =
    "| level | difficulty | goals | limit | won | left | score of 5 / 50 / 80 % | 1 / 2 / 3 stars, % | reshuffles | "
    "tight turns |\n"
    "| ---: | --- | --- | ---: | ---: | ---: | --- | --- | ---: | ---: |\n";

// Returns the level texts 1.txt, 2.txt and so on in a folder, up to the first gap, or the file itself.
std::vector<std::filesystem::path> FindLevels(const std::filesystem::path& place) {
    if (!std::filesystem::is_directory(place)) return {place};
    std::vector<std::filesystem::path> files;
    for (int number = 1; std::filesystem::exists(place / fmt::format("{}.txt", number)); ++number)
        files.push_back(place / fmt::format("{}.txt", number));
    if (files.empty()) throw engine::Exception("There is no level 1.txt in " + place.string());
    return files;
}

// Returns the value below which this share of all values lies.
int Quantile(std::vector<int> values, double share) {
    if (values.empty()) return 0;
    const auto place = values.begin() + static_cast<long>(share * static_cast<double>(values.size() - 1));
    std::ranges::nth_element(values, place);
    return *place;
}

// Returns the line with the scores for one, two and three stars. Every win gets at least one star, so the first score
// only has to be well below the second.
std::string StarLine(const std::vector<int>& scores, bool leftoversPay) {
    constexpr int unit = 100;
    const auto mark = [&](double share, int least) { return std::max(Quantile(scores, share) / unit, least); };
    // Stay below the lowest score, so that every win gets three stars. The fastest wins score least, and players may be
    // faster than the simulated one.
    if (const int all = std::max(mark(0, 1) * 9 / 10, 3); !leftoversPay)
        return fmt::format("STARS {}/{}/{}", all / 3 * unit, all * 2 / 3 * unit, all * unit);
    const int second = mark(0.25, 2);
    // Few wins may all have the same score, but each star must need more points than the one before.
    const int third = mark(0.75, second + 1);
    return fmt::format("STARS {}/{}/{}", std::max(std::min(mark(0.02, 1), second * 4 / 5), 1) * unit, second * unit,
                       third * unit);
}

void WriteStars(const std::filesystem::path& file, const std::string& text, const std::vector<int>& scores) {
    static const std::regex line("STARS [^\\r\\n]*");
    const bool leftoversPay = LevelNumberOf(file) >= bonusGameActivationLevel;
    std::ofstream level(file, std::ios::binary);
    level << std::regex_replace(text, line, StarLine(scores, leftoversPay));
    if (!level.flush()) throw engine::Exception("Can't write the level text " + file.string());
}

std::string DescribeGoals(const LevelConfig& level) {
    std::string goals;
    for (const TargetData& target : level.targets)
        goals += fmt::format("{}{} {}", goals.empty() ? "" : ", ", target.count,
                             boost::describe::enum_to_string(target.type, ""));
    return goals;
}

// In seconds. Many people need this long for each move in a timed level, and should get more than one star.
constexpr double thinkingTimeForStars = 4.5;

// Prints a row of the table. Returns false if a game did not end.
bool Measure(const std::filesystem::path& file, int games, bool setStars) {
    const std::optional<std::string> text = engine::ReadFile(file);
    if (!text) throw engine::Exception("Can't read the level text " + file.string());
    for (const std::string& error : CheckLevelText(*text, LevelNumberOf(file)))
        fmt::print(stderr, "{}, {}\n", file.string(), error);
    // Reset the clock, so that earlier games don't change the results: timed levels count its ticks.
    engine::Clock::UseManualTime(std::chrono::sys_days(std::chrono::year(2026) / 3 / 1));
    LevelConfig level;
    level.ProcessGameDataFromString(*text, 0);

    int endless = 0, reshuffles = 0, turns = 0, tightTurns = 0;
    std::array<int, 4> stars{};
    std::vector<int> left, scores;
    const auto rate = [&](const PlaytestResult& result) {
        if (!result.won) return;
        ++stars[std::clamp(result.stars, 0, 3)];
        scores.push_back(result.score);
    };
    const bool isTimed = level.limitType == LIMIT::TIME;
    for (int game = 1; game <= games; ++game) {
        const PlaytestResult result = PlayLevel(*text, LevelNumberOf(file), game);
        endless += !result.ended;
        reshuffles += result.reshuffles;
        turns += result.turns;
        tightTurns += result.tightTurns;
        if (result.won) left.push_back(result.limitLeft);
        if (!isTimed) rate(result);
    }
    for (int game = 1; isTimed && game <= games; ++game)
        rate(PlayLevel(*text, LevelNumberOf(file), game, PlaytestLimit::OfLevel, thinkingTimeForStars));
    if (setStars && !scores.empty()) WriteStars(file, *text, scores);
    const int wins = static_cast<int>(left.size()), rated = static_cast<int>(scores.size());
    const auto percent = [](int part, int whole) { return whole ? 100.0 * part / whole : 0; };
    fmt::print(
        "| {} | {} | {} | {}{} | {:.0f} % | {} | {} / {} / {} | {:.0f} / {:.0f} / {:.0f} | {:.2f} | {:.1f} % |\n",
        file.stem().string(), boost::describe::enum_to_string(level.levelDifficulty, ""), DescribeGoals(level),
        level.limit, isTimed ? " s" : "", percent(wins, games), Quantile(left, 0.5), Quantile(scores, 0.05),
        Quantile(scores, 0.5), Quantile(scores, 0.8), percent(stars[1], rated), percent(stars[2], rated),
        percent(stars[3], rated), static_cast<double>(reshuffles) / games, percent(tightTurns, turns));
    std::fflush(stdout);
    if (endless) fmt::print(stderr, "{}: games that did not end: {}\n", file.string(), endless);
    return !endless;
}

// Measures as many levels at once as there are cores, each in its own process, because a process has only one world.
// Prints the rows in the order of the files. Returns false if a game did not end.
bool MeasureAll(const std::vector<std::filesystem::path>& files, int games, bool setStars) {
    struct Row {
        std::FILE* output;
        pid_t process;  // 0 when it has ended
    };
    std::vector<Row> rows;
    std::size_t printed = 0;
    bool allEnded = true;
    const auto waitForOne = [&] {
        int status = 0;
        const auto row = std::ranges::find(rows, wait(&status), &Row::process);
        row->process = 0;
        allEnded &= status == 0;
        if (WIFSIGNALED(status)) fmt::print(stderr, "{}: the game has crashed\n", files[row - rows.begin()].string());
        for (; printed < rows.size() && rows[printed].process == 0; ++printed) {
            std::rewind(rows[printed].output);
            for (int sign = 0; (sign = std::fgetc(rows[printed].output)) != EOF;) std::putchar(sign);
            std::fclose(rows[printed].output);
        }
        std::fflush(stdout);  // otherwise the next process would print it again
    };
    const std::size_t cores = std::max(std::thread::hardware_concurrency(), 1u);
    for (std::size_t next = 0; next < files.size(); ++next) {
        if (next >= cores) waitForOne();
        std::FILE* const output = std::tmpfile();
        const pid_t process = output ? fork() : -1;
        if (process < 0) throw std::system_error(errno, std::generic_category(), "can't start a game");
        if (process > 0) {
            rows.push_back({output, process});
            continue;
        }
        dup2(fileno(output), STDOUT_FILENO);
        const auto measure = [&] {
            const Sandbox sandbox;
            return Measure(files[next], games, setStars);
        };
        std::_Exit(measure() ? 0 : 1);
    }
    while (printed < rows.size()) waitForOne();
    return allEnded;
}

}  // namespace

int main(int count, char** arguments) {
    using namespace engine;
    try {
        int games = 500;
        bool setStars = false;
        std::vector<std::filesystem::path> places;
        for (int i = 1; i < count; ++i) {
            if (std::string_view(arguments[i]) == "--games" && i + 1 < count)
                games = std::atoi(arguments[++i]);
            else if (arguments[i] == std::string_view("--stars"))
                setStars = true;
            else if (std::string_view(arguments[i]).starts_with('-'))
                games = 0;
            else
                places.emplace_back(arguments[i]);
        }
        if (places.empty() || games < 1) {
            std::fputs(help, stderr);
            return 1;
        }
        // The games save often, so keep their files in memory.
        if (access("/dev/shm", W_OK) == 0) setenv("TMPDIR", "/dev/shm", 0);
        fmt::print("# How hard each level is\n\n{}", explanation);
        bool allEnded = true;
        for (const auto& place : places) {
            fmt::print("\n## {}\n\n{}", place.string(), tableHead);
            std::fflush(stdout);
            allEnded &= MeasureAll(FindLevels(place), games, setStars);
        }
        return allEnded ? 0 : 1;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
