/*
 * Ends the process in an orderly way when the desktop goes away. For X11, OnDisplayLost installs
 * Leave, which runs the stored handler once and exits. For Wayland, WindowOpeningGuard starts a
 * thread that looks for a closed connection every 100 milliseconds while a window opens.
 */
#include "engine/draw/DisplayLoss.h"

#include <X11/Xlib.h>
#include <condition_variable>
#include <cstdlib>
#include <filesystem>
#include <mutex>
#include <poll.h>
#include <string>
#include <sys/socket.h>
#include <sys/un.h>
#include <system_error>
#include <utility>

#include "engine/core/Log.h"

namespace engine {
namespace {

std::function<void()>& ExitHandler() {
    // Never destroyed, so the handler can still be called while static objects are being
    // destroyed.
    static auto& leaving = *new std::function<void()>;
    return leaving;
}
bool isLost = false;

int Leave(::Display*) {
    // If this is called a second time, `handler` has used the display. Exit at once.
    if (!std::exchange(isLost, true)) {
        LogError("The connection to the display was lost, so the game exits");
        CatchAndLog("saving before the exit", ExitHandler());
    }
    // Xlib expects this function not to return. `_Exit` also skips the destructors of static
    // objects, which might use the lost display.
    std::_Exit(EXIT_FAILURE);
}

// True if this process is connected to a Wayland desktop that has closed the connection.
bool IsWaylandGone() {
    const char* const named = std::getenv("WAYLAND_DISPLAY");
    // The variable may hold a name or a whole path, so only the last part is compared. If it is
    // unset or empty, the usual name is taken.
    const std::string desktop = std::filesystem::path(named && *named ? named : "wayland-0").filename();
    std::error_code failure;
    for (const auto& line : std::filesystem::directory_iterator("/proc/self/fd", failure)) {
        // No events are requested, because poll reports POLLHUP anyway. The timeout of 0 below
        // keeps it from waiting.
        pollfd file{std::stoi(line.path().filename()), 0, 0};
        sockaddr_un peer{};
        // One byte less than the structure has, so that the path always ends with a zero.
        socklen_t size = sizeof peer - 1;
        if (getpeername(file.fd, reinterpret_cast<sockaddr*>(&peer), &size) == 0 && peer.sun_family == AF_UNIX &&
            std::filesystem::path(peer.sun_path).filename() == desktop && poll(&file, 1, 0) > 0 &&
            (file.revents & POLLHUP))
            return true;
    }
    return false;
}

}  // namespace

WindowOpeningGuard::WindowOpeningGuard(std::function<bool()> isCancelled) {
    const auto run = [isCancelled = std::move(isCancelled)](const std::stop_token& isOpen) {
        std::mutex lock;
        std::condition_variable_any pause;
        // The first check happens at once. The condition is always false, so each pause lasts the
        // full time unless a stop is requested. The destructor of the jthread requests that and
        // then joins, so closing the guard doesn't wait for the pause to end.
        for (std::unique_lock held(lock); !isOpen.stop_requested();
             pause.wait_for(held, isOpen, std::chrono::milliseconds(100), [] { return false; })) {
            const bool isGone = IsWaylandGone();
            if (isGone) LogError("The connection to the display was lost, so the game exits");
            if (isGone || isCancelled()) std::_Exit(EXIT_FAILURE);
        }
    };
    try {
        // If no thread can be started, the window still opens, only without this watch.
        watch = std::jthread(run);
    } catch (const std::system_error& error) {
        LogWarning("Can't watch the display while the window opens: {}", error.what());
    }
}

void OnDisplayLost(std::function<void()> handler) {
    ExitHandler() = std::move(handler);
    XSetIOErrorHandler(Leave);
}

bool IsDisplayLost() { return isLost; }

}  // namespace engine
