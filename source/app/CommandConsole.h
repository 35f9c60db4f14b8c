#pragma once

#include <functional>
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Geometry.h"

namespace brisklane {

class App;
struct Move;

// A row in a table of commands that don't need the console itself.
struct PlainCommand {
    const char* name;
    const char* usage;        // arguments, such as "FILE.png"
    const char* description;  // in the output of "help"
    void (*run)(const std::string& rest);
};

constexpr double waitTimeout = 60;  // seconds

// True if the popup can only be opened in a level.
bool NeedsLevel(std::string_view popup);

// Controls the game by lines of text, mostly as a player would: through the pointer, keys and what is visible. After
// its output, each command prints "ok" or "error: REASON" to the standard output.
class CommandConsole {
public:
    explicit CommandConsole(App& app);

    // Runs the commands from the standard input until it or the game ends. Returns false if a command has failed.
    bool Run();
    // Throws if the command fails.
    void Execute(const std::string& line);

private:
    struct Command {
        std::string usage;
        std::string description;
        std::function<void(const std::string& rest)> run;
    };
    void Add(std::span<const PlainCommand> table);
    void AddBasicCommands();
    void AddBoardCommands();
    void AddPopupCommands();
    void AddAdCommands();
    void AddEngineerTools();
    void AddCampaignCommands();
    void ListCommands() const;
    void DownloadCampaign(const std::string& rest);
    void Swap(const std::string& rest);
    void PlayToEnd(const std::string& rest);
    void Until(const std::string& rest);
    // Calls `makeMove` until the level is won or lost.
    void PlayLevel(const std::function<void()>& makeMove);
    void MakeHintedMove();
    // Throws at the first move that the board doesn't accept.
    void Replay(const std::vector<Move>& moves);
    // Does what the tutorial asks for. Returns false if no tutorial is waiting.
    bool FollowTutorial();

    void Wait(double seconds);
    // Runs frames until `reached` returns true. Throws if that takes longer than `seconds` or the game ends; the
    // message contains `what`.
    void StepUntil(const std::function<bool()>& reached, double seconds, const std::string& what);
    // `rest` is "TEXT [SECONDS]".
    void WaitForText(const std::string& rest);
    void Tap(engine::Vec2 point);
    void Drag(engine::Vec2 from, engine::Vec2 to);
    // Returns the screen position of a visible text, path or name, or of a point "X,Y" in canvas units. Runs the game
    // for up to 5 s until the target can be pressed. Throws if it isn't visible then.
    engine::Vec2 FindTarget(const std::string& target);

    App& app;
    std::map<std::string, Command, std::less<>> commands;
};

}  // namespace brisklane
