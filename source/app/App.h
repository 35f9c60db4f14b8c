#pragma once

#include <limits>
#include <optional>

#include "app/LogFile.h"
#include "app/Options.h"
#include "engine/data/TemporaryFolder.h"
#include "server/Services.h"

namespace brisklane {

// The running program: sets the engine up as the options ask, and steps its frames.
class App {
public:
    explicit App(const Options& options);
    ~App();

    // A frame of the window, or a sixtieth of a second without waiting.
    void RunFrame();
    // The game ends: the player has left it, or the system wants it to.
    bool IsOver() const;
    // The player closes the window, and is perhaps asked first.
    void CloseWindow();
    void Quit() { over = true; }

    // The app leaves the foreground, and comes back.
    void SetPaused(bool paused);
    bool IsPaused() const { return paused; }
    // Ends the process at once and begins again on the same data; what was not saved is lost.
    [[noreturn]] void Restart();

    const Options options;

    // The maker's, while this process runs them itself.
    server::Services* Services() { return ownServices.get(); }

private:
    static constexpr double shortestSoundPause = 2;
    static constexpr double never = std::numeric_limits<double>::infinity();
    // With all that is done when a player closes the game.
    void Leave();
    void ReadWindow();
    void OpenWindow();
    void NoteWindow();
    void SetFocused(bool focused);
    bool IsWatched() const;
    void WaitForNextFrame();
    void KeepSound();

    std::optional<engine::TemporaryFolder> ownFolder;  // made for this run
    std::optional<LogFile> log;                        // hears the last word of all that follow
    std::unique_ptr<server::Services> ownServices;
    double lastFrame = 0;
    double windowSettles = never;  // when its last move or change of size is over
    bool paused = false;
    bool focused = true;
    bool over = false;
    double nextSound = 0;  // when to look for a sound device again
    double soundPause = shortestSoundPause;
};

}  // namespace brisklane
