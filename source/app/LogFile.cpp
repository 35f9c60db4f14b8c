#include "app/LogFile.h"

#include <cstdio>
#include <fcntl.h>
#include <unistd.h>

#include "engine/core/Log.h"

namespace brisklane {

// Limit the size, because an error that is logged in every frame must not fill the disk.
constexpr std::uintmax_t maxBytes = 8 << 20;

LogFile::LogFile(const std::filesystem::path& folder) {
    const std::filesystem::path path = folder / "log.txt";
    std::error_code ignored;
    std::filesystem::rename(path, folder / "log-before.txt", ignored);
    const int file = open(path.c_str(), O_CREAT | O_TRUNC | O_RDWR | O_APPEND | O_CLOEXEC, 0600);
    if (file < 0) return;  // keep logging to the terminal
    terminal = fcntl(STDERR_FILENO, F_DUPFD_CLOEXEC, 3);
    dup2(file, STDERR_FILENO);
    close(file);
    stopWatching = engine::AddDiagnosticSink([path](const engine::LogLine&) {
        std::error_code ignored;
        if (std::filesystem::file_size(path, ignored) > maxBytes) std::filesystem::resize_file(path, 0, ignored);
    });
}

LogFile::~LogFile() {
    if (!stopWatching) return;
    stopWatching();
    if (terminal < 0) return;
    dup2(terminal, STDERR_FILENO);
    close(terminal);
}

void LogFile::ShowInTerminal(const std::string& line) const {
    if (terminal >= 0) dprintf(terminal, "%s\n", line.c_str());
}

}  // namespace brisklane
