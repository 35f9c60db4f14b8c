/*
 * Checks that a process ends with a failure if its window can't open, instead of hanging. A Unix
 * socket plays the desktop, and a forked child waits under the guard while the parent collects its
 * status.
 */
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/data/TemporaryFolder.h"
#include "engine/draw/DisplayLoss.h"

using namespace engine;

namespace {

// The connection of a process to a Wayland desktop
struct Desktop {
    Desktop() {
        sockaddr_un name{.sun_family = AF_UNIX};
        const std::string path = folder.path / "wayland-7";
        // The last byte stays zero and ends the name.
        path.copy(name.sun_path, sizeof name.sun_path - 1);
        const int entrance = socket(AF_UNIX, SOCK_STREAM, 0);
        const auto* const address = reinterpret_cast<const sockaddr*>(&name);
        EXPECT_EQ(bind(entrance, address, sizeof name), 0);
        EXPECT_EQ(listen(entrance, 1), 0);
        // Succeeds before accept is called, because the connection waits in the queue of the
        // listening socket.
        EXPECT_EQ(connect(game, address, sizeof name), 0);
        desktop = accept(entrance, nullptr, nullptr);
        close(entrance);
    }
    ~Desktop() { close(game); }

    const TemporaryFolder folder;
    const int game = socket(AF_UNIX, SOCK_STREAM, 0);
    int desktop = -1;
};

// Returns the exit status of a process whose window never opens.
int OpenForever(bool isGone, bool isUnwanted) {
    const Desktop line;
    const pid_t child = fork();
    if (child == 0) {
        setenv("WAYLAND_DISPLAY", "wayland-7", 1);
        if (isGone) close(line.desktop);
        const WindowOpeningGuard opening([isUnwanted] { return isUnwanted; });
        usleep(600'000);
        // Reached if the guard has let the process live for 0.6 seconds. Leaves without running
        // the destructors and the exit handlers copied from the parent.
        std::_Exit(EXIT_SUCCESS);
    }
    // The child has its own copy of this end, so the connection breaks only if the child closes
    // that too.
    close(line.desktop);
    int status = 0;
    // The raw status is 0 just for a normal exit with success, so an end by a signal also counts
    // as a failure.
    waitpid(child, &status, 0);
    return status;
}

}  // namespace

TEST(DisplayLoss, ProcessExitsIfItsWindowNeverOpens) {
    EXPECT_EQ(OpenForever(false, false), 0);
    EXPECT_NE(OpenForever(true, false), 0);
    EXPECT_NE(OpenForever(false, true), 0);
}
