#pragma once

#include <functional>
#include <map>
#include <span>
#include <string>
#include <vector>

#include "engine/core/Geometry.h"

namespace brisklane {

class App;
struct Move;

// A command that needs no hand, as a row of a table.
struct PlainCommand {
    const char* name;
    const char* usage;  // of what follows the name
    const char* says;   // in half a line, what it does
    void (*run)(const std::string& rest);
};

// Plays the game by lines of text, as a player would: by pointer, keys and what can be seen. Every command answers on
// the standard output and ends with "ok" or "error: WHY".
class CommandConsole {
public:
    explicit CommandConsole(App& app);

    // Reads commands from the standard input until it ends. False when one of them failed.
    bool Run();
    // One command; throws with the reason when it fails.
    void Execute(const std::string& line);

private:
    struct Command {
        std::string usage;  // as in a PlainCommand
        std::string says;
        std::function<void(const std::string& rest)> run;
    };
    void Add(std::span<const PlainCommand> table);
    void AddBasics();
    void AddBoard();
    void AddPopups();
    void AddAdCommands();
    void AddEngineerTools();
    void AddCampaigns();
    void ListCommands() const;
    void DownloadCampaign(const std::string& rest);
    // Plays the level until it is decided.
    void PlayLevel(const std::function<void()>& makeMove);
    // Makes the move that the game would hint at.
    void MakeHintedMove();
    // Makes such moves; throws at the first one that the board doesn't take.
    void Replay(const std::vector<Move>& moves);
    // Does what the lesson asks for; false when there is none.
    bool FollowLesson();

    void Wait(double seconds);
    // Steps frames until `reached` answers true; throws when that takes longer.
    void StepUntil(const std::function<bool()>& reached, double seconds, const std::string& what);
    void Tap(engine::Vec2 point);
    void Drag(engine::Vec2 from, engine::Vec2 to);
    // A text, path or name that is seen, or "X,Y" in canvas units: a point of the screen.
    engine::Vec2 FindTarget(const std::string& target);

    App& app;
    std::map<std::string, Command, std::less<>> commands;
};

}  // namespace brisklane
