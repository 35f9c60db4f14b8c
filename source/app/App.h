#pragma once

#include <limits>
#include <optional>

#include "app/LogFile.h"
#include "app/Options.h"
#include "engine/data/TemporaryFolder.h"
#include "server/Services.h"

namespace brisklane {

class App {
public:
    explicit App(const Options& options);
    ~App();

    // Waits for the next frame if there is a window. Headless games advance by 1/60 s, and wait only for requests and
    // other work in the background.
    void RunFrame();
    bool IsOver() const;
    // Acts like the window's close button: the game may ask the player to confirm first.
    void CloseWindow();
    void Quit() { over = true; }

    // Sends the app to the background, or brings it back.
    void SetPaused(bool paused);
    bool IsPaused() const { return paused; }
    // Replaces the process with a new one that uses the same data folder. Anything that isn't saved is lost.
    [[noreturn]] void Restart();

    const Options options;

    // `nullptr` unless this process runs the game server itself.
    server::Services* Services() { return localServer.get(); }

private:
    static constexpr double minSoundRetryDelay = 2;
    static constexpr double never = std::numeric_limits<double>::infinity();
    // Pauses the game, as if its player had closed it, and shuts everything down.
    void ShutDown();
    void ReadWindow();
    void OpenFolders();
    void SetUpPlayer();
    void StartServer();
    void OpenWindow();
    void SaveWindowPlace();
    void SetFocused(bool focused);
    bool NeedsFullFrameRate() const;
    void WaitForNextFrame();
    void EnsureSoundDevice();

    std::optional<engine::TemporaryFolder> temporaryFolder;
    std::optional<LogFile> log;  // destroyed after all members that may log
    std::unique_ptr<server::Services> localServer;
    double lastFrame = 0;
    double windowSaveTime = never;  // when to save the window's position
    bool paused = false;
    bool focused = true;
    bool over = false;
    double nextSoundAttempt = 0;  // when to look for a sound device again
    double soundRetryDelay = minSoundRetryDelay;
};

}  // namespace brisklane
