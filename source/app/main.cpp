/*
 * Reads the options, does the one job that they ask for, and turns the outcome into an exit code.
 * The jobs are tried in a fixed order and the first match ends the program, so the game itself
 * starts only if no other job was requested. Errors from anywhere below arrive in main as
 * exceptions, are shown there, and give the exit code 1.
 */
#include <SDL.h>
#include <cstdio>
#include <fcntl.h>
#include <unistd.h>

#include "app/App.h"
#include "app/CommandConsole.h"
#include "app/ContentCheck.h"
#include "app/GameCheck.h"
#include "app/GameServer.h"
#include "engine/core/Content.h"
#include "engine/core/Exception.h"
#include "playtest/Sandbox.h"

namespace brisklane {

namespace {

int Run(const Options& options) {
    if (options.help) {
        std::fputs(Options::Help().c_str(), stdout);
        return 0;
    }
    // Comes after the help, which therefore works without content; everything below needs it.
    if (!engine::Content::Exists("scenes"))
        throw engine::Exception("Can't find the game's content in " + (engine::Content::Root() / "scenes").string() +
                                ". To create it, build the target \"content\".");
    if (options.version) {
        std::puts(Options::Version().c_str());
        return 0;
    }
    if (!options.check.empty()) {
        std::future<std::vector<std::string>> games = PlayGames();
        const Sandbox sandbox;
        std::vector<std::string> errors = CheckContent(options.check);
        if (errors.empty()) errors = games.get();  // otherwise, the games report the same ones
        for (const std::string& error : errors) std::fprintf(stderr, "%s\n", error.c_str());
        return errors.empty() ? 0 : 1;
    }
    if (!options.publish.empty() || !options.takeBack.empty()) {
        Publish(options);
        return 0;
    }
    if (!options.control.empty()) {
        ControlGameServer(options);
        return 0;
    }
    if (!options.services.empty()) {
        RunGameServer(options);
        return 0;
    }
    // With "-", the commands already come from the standard input, so there is nothing to
    // redirect.
    if (!options.script.empty() && options.script != "-") {
        const int file = open(options.script.c_str(), O_RDONLY);
        if (file < 0) throw engine::Exception("Can't open the script " + options.script);
        // The console can then read a file just like typed input. The standard input keeps the
        // file open after the close.
        dup2(file, STDIN_FILENO);
        close(file);
    }
    App app(options);
    // The console drives the app in this case, so the loop below is skipped.
    if (!options.script.empty()) return CommandConsole(app).Run() ? 0 : 1;
    while (!app.IsOver()) app.RunFrame();
    return 0;
}

// Also shows a message box if the game was started by its icon, because then there is no terminal.
void ShowError(const char* reason, bool isInteractive) {
    std::fprintf(stderr, "%s\n", reason);
    if (isInteractive && !isatty(STDERR_FILENO))
        SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, "Brisklane", reason, nullptr);
}

}  // namespace

}  // namespace brisklane

int main(int count, char** arguments) {
    using namespace brisklane;
    // Stays false if reading the options fails, so such an error goes to the terminal alone.
    bool isInteractive = false;
    try {
        const Options options = Options::Read(count, arguments);
        isInteractive = options.IsInteractive();
        return Run(options);
    } catch (const std::exception& error) {
        ShowError(error.what(), isInteractive);
        return 1;
    }
}
