#pragma once

#include <filesystem>
#include <mutex>
#include <string>
#include <vector>

#include "app/PlayerReport.h"
#include "app/ScreenReport.h"
#include "engine/core/BoostProcess.h"
#include "engine/core/Exception.h"
#include "engine/ui/Touch.h"

namespace month {

using engine::IsNamed;
using engine::VisibleElement;

// Thrown if the game replies to a command with an error.
struct CommandError : engine::Exception {
    using Exception::Exception;
};
struct GameEnded : engine::Exception {
    using Exception::Exception;
};

// The real game in a process of its own, without a window. Script commands control it, and it can be killed at any
// time. Its program must be in the same folder as the calling one.
class Game {
public:
    struct Start {
        std::filesystem::path data;  // empty: a temporary folder
        std::string now;
        int seed = 1;
        std::string fault;                                  // in the format of tests/faults/DiskFaults.cpp
        std::vector<std::string> options = {"--age", "0"};  // further command-line options
    };
    explicit Game(const Start& start);
    ~Game();

    std::vector<std::string> Do(const std::string& command);
    // False if the game replies with an error.
    bool Try(const std::string& command);

    // Returns all texts and controls that the player can see, topmost first.
    std::vector<VisibleElement> Look();
    brisklane::ScreenReport Screen();
    brisklane::PlayerReport Player();
    // Resident memory, in bytes.
    std::size_t Memory() const;
    // CPU time of the main thread since the start, in seconds. It hardly depends on what else the machine does.
    double CpuTime() const;

    void Quit();
    void Kill();
    // Waits for the end of the process. Returns true if a signal has ended it.
    bool HasCrashed();

private:
    // Lets games start one at a time. Otherwise, a game could inherit the pipes of another one, and keep them open
    // after the other game's death.
    std::unique_lock<std::mutex> startLock;
    bp::opstream commands;
    bp::ipstream output;
    bp::child process;
};

}  // namespace month
