#pragma once

#include <boost/process.hpp>
#include <filesystem>
#include <mutex>
#include <string>
#include <vector>

#include "app/PlayerReport.h"
#include "app/ScreenReport.h"
#include "engine/core/Exception.h"
#include "engine/ui/Touch.h"

namespace month {

using engine::IsNamed;
using engine::VisibleElement;

// What the game answers to a command that fails.
struct Refusal : engine::Exception {
    using Exception::Exception;
};
struct GameIsGone : engine::Exception {
    using Exception::Exception;
};

// The real game, without a window, in a process of its own: played by lines of text, and killed at any moment. Its
// program lies beside the one that plays it.
class Game {
public:
    struct Start {
        std::filesystem::path data;  // none: it is forgotten at the end
        std::string now;
        int seed = 1;
        std::string fault;                                  // as tests/faults/DiskFaults.cpp reads it
        std::vector<std::string> options = {"--age", "0"};  // others of the game's own
    };
    explicit Game(const Start& start);
    ~Game();

    std::vector<std::string> Do(const std::string& command);
    // False when the game refuses.
    bool Try(const std::string& command);

    // What the player sees, the topmost first.
    std::vector<VisibleElement> Look();
    brisklane::ScreenReport Screen();
    brisklane::PlayerReport Player();
    // The process's resident memory, in bytes.
    std::size_t Memory() const;
    // Work of the main thread since the start, in seconds; what else the machine does counts little.
    double Work() const;

    void Quit();
    void Kill();
    // Whether it has ended in another way than it should. Waits for its end.
    bool HasCrashed();

private:
    // A game that starts meanwhile would hold this one's answers open, even once it is dead.
    std::unique_lock<std::mutex> starting;
    boost::process::opstream commands;
    boost::process::ipstream answers;
    boost::process::child process;
};

}  // namespace month
