#include <cstdlib>
#include <thread>

#include "engine/core/BoostProcess.h"
#include "engine/core/Routine.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "engine/data/HttpClient.h"
#include "tests/kit/LocalServer.h"
#include "tests/kit/WorldTest.h"

using namespace engine;

namespace {

constexpr const char* serverMark = "BRISKLANE_TEST_SERVER";

Routine WaitForever() {
    for (;;) co_await NextFrame();
}

}  // namespace

// The process may exit in the middle of its work, for example because the desktop's library calls exit(). It must not
// crash: its threads must stop before anything that they use is destroyed. Each exit is tested in a new process, which
// runs this test again with requests, files and routines in progress. Work that is posted after the threads have
// stopped must still be done.
TEST(ProcessEnd, IsCleanWhateverIsInProgress) {
    if (const char* server = std::getenv(serverMark)) {
        const kit::FreshData data;
        std::atexit([] {  // runs after the threads have stopped, because it is registered before they start
            const std::filesystem::path late = DataFolder::Root() / "late";
            PostToWorker([late] { ReplaceFileSoon(late, "kept"); });
            BackgroundSync::Finish();
            if (!std::filesystem::exists(late)) std::_Exit(1);
        });
        HttpClient client;
        for (int index = 0; index < 20; ++index) {
            client.Send({.Uri = server});
            PostToWorker([file = data.folder / std::to_string(index)] { ReplaceFileSoon(file, "kept"); });
            Routines::Start(nullptr, WaitForever());
        }
        const auto untilExchangesRun = std::chrono::milliseconds(std::atoi(std::getenv("BRISKLANE_TEST_PAUSE")));
        std::this_thread::sleep_for(untilExchangesRun);
        std::exit(0);
    }
    const kit::FreshData data;
    const kit::LocalServer server(kit::LocalServer::Response{.Delay = 0.01}, kit::LocalServer::Protocol::Https);
    for (int pause = 0; pause < 40; pause += 2) {
        bp::environment surroundings = boost::this_process::environment();
        surroundings[serverMark] = server.Address();
        surroundings["BRISKLANE_TEST_PAUSE"] = std::to_string(pause);
        surroundings["TMPDIR"] = data.folder.string();  // such an exit leaves temporary files behind
        const int code = bp::system("/proc/self/exe", "--gtest_filter=ProcessEnd.*", surroundings,
                                    bp::std_out > bp::null, bp::std_err > bp::null);
        EXPECT_EQ(code, 0) << pause;
    }
}
