#include <csignal>
#include <sys/resource.h>

#include "engine/core/BoostProcess.h"
#include "engine/data/Preferences.h"
#include "tests/kit/WorldTest.h"

namespace {

// The real game in a process of its own, controlled by commands. Its program is in the same folder as the tests.
class Game {
public:
    explicit Game(const std::filesystem::path& data)
        : process(bp::exe = (std::filesystem::read_symlink("/proc/self/exe").parent_path() / "brisklane").string(),
                  bp::args = {"--headless", "--data", data.string(), "--script", "-"},
                  bp::std_in<script, bp::std_out> answers, bp::std_err > bp::null) {}

    void Do(const std::string& command) {
        script << command << std::endl;
        for (std::string line; std::getline(answers, line) && line != "ok";) EXPECT_FALSE(line.starts_with("error"));
    }
    void Signal(int kind) { kill(process.id(), kind); }
    int Wait() {
        process.wait();
        return process.native_exit_code();
    }
    std::ptrdiff_t OpenFiles() const {
        const std::filesystem::directory_iterator files("/proc/" + std::to_string(process.id()) + "/fd");
        return std::distance(begin(files), end(files));
    }

private:
    bp::opstream script;
    bp::ipstream answers;
    bp::child process;
};

}  // namespace

// The next start needs the time at which the player left, even if that was by closing the window or the terminal.
TEST(Leaving, ClosingTheGameSavesTheTimeOfLeaving) {
    for (const int signal : {0, SIGHUP, SIGINT, SIGTERM}) {
        // Tests that run in the background ignore some signals, which the game would inherit.
        if (signal) std::signal(signal, SIG_DFL);
        const kit::FreshData data;
        Game game(data.folder);
        game.Do("until Play 20");
        signal ? game.Signal(signal) : game.Do("quit");
        EXPECT_EQ(game.Wait(), 0) << signal;
        engine::Preferences::Reload();
        EXPECT_TRUE(engine::Preferences::Has("SessionEndTimeStamp")) << signal;
    }
}

TEST(Leaving, RestartedGameInheritsNoOpenFiles) {
    const kit::FreshData data;
    Game game(data.folder);
    std::vector<std::ptrdiff_t> open;
    for (int start = 0; start < 3; ++start) {
        if (start > 0) game.Do("restart");
        game.Do("until Play 20");
        open.push_back(game.OpenFiles());
    }
    constexpr int more = 5;  // a few files may be open for requests
    EXPECT_LT(open.back(), open.front() + more);
}

TEST(Leaving, GameRunsWithoutAdditionalThreads) {
    // Make it impossible to start threads: no machine has the memory for stacks of this size.
    rlimit usual{};
    getrlimit(RLIMIT_STACK, &usual);
    const rlimit huge{rlim_t{1} << 40, usual.rlim_max};
    setrlimit(RLIMIT_STACK, &huge);
    const kit::FreshData data;
    Game game(data.folder);
    setrlimit(RLIMIT_STACK, &usual);
    game.Do("until Play 20");
    game.Signal(SIGTERM);
    EXPECT_EQ(game.Wait(), 0);
}
