#include <boost/process.hpp>

#include "engine/data/Preferences.h"
#include "tests/kit/WorldTest.h"

// Whoever closes the window has left the game just as one who turns to another app: the next start looks for the
// moment.
TEST(Leaving, AClosedGameKnowsWhenThePlayerLeft) {
    namespace bp = boost::process;
    const kit::FreshData data;
    // The game itself lies beside these tests.
    const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "brisklane";
    bp::opstream script;
    bp::child game(bp::exe = program.string(),
                   bp::args = {"--headless", "--data", data.folder.string(), "--script", "-"},
                   bp::std_in<script, bp::std_out> bp::null, bp::std_err > bp::null);
    script << "until Play 20\nquit" << std::endl;
    game.wait();
    engine::Preferences::Reload();
    EXPECT_TRUE(engine::Preferences::Has("SessionEndTimeStamp"));
}
