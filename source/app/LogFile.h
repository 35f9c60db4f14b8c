#pragma once

#include <filesystem>
#include <functional>

namespace brisklane {

// Redirects the standard error of the process to log.txt in a folder, until it is destroyed. The previous run's log is
// kept as log-before.txt.
class LogFile {
public:
    explicit LogFile(const std::filesystem::path& folder);
    ~LogFile();
    LogFile(const LogFile&) = delete;
    LogFile& operator=(const LogFile&) = delete;

    // Also shows a line in the terminal, if the game was started from one.
    void ShowInTerminal(const std::string& line) const;

private:
    int terminal = -1;
    std::function<void()> stopWatching;
};

}  // namespace brisklane
