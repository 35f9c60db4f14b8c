#pragma once

#include <filesystem>
#include <functional>

namespace brisklane {

// While it lives, what the game and its libraries write to the terminal goes to log.txt in this folder. The log of the
// run before is kept as log-before.txt.
class LogFile {
public:
    explicit LogFile(const std::filesystem::path& folder);
    ~LogFile();
    LogFile(const LogFile&) = delete;
    LogFile& operator=(const LogFile&) = delete;

private:
    int terminal = -1;
    std::function<void()> stopWatching;
};

}  // namespace brisklane
