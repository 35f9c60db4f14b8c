#pragma once

#include <fmt/format.h>
#include <functional>
#include <string>
#include <string_view>

namespace engine {

enum class Severity { Info, Warning, Error };

struct LogLine {
    Severity severity;
    std::string text;
};

// Writes a line to the log and to all sinks. Safe on every thread.
void WriteLog(Severity severity, std::string_view text);

template <class... Args>
void LogInfo(fmt::format_string<Args...> pattern, Args&&... args) {
    WriteLog(Severity::Info, fmt::format(pattern, std::forward<Args>(args)...));
}
template <class... Args>
void LogWarning(fmt::format_string<Args...> pattern, Args&&... args) {
    WriteLog(Severity::Warning, fmt::format(pattern, std::forward<Args>(args)...));
}
template <class... Args>
void LogError(fmt::format_string<Args...> pattern, Args&&... args) {
    WriteLog(Severity::Error, fmt::format(pattern, std::forward<Args>(args)...));
}

// Logs the current exception, after the name of the work that it interrupted. Call this only inside a catch block.
void LogCurrentException(std::string_view place);

// Makes a call. If it throws, logs the exception with the name of the place, and returns normally.
template <class Call>
void CatchAndLog(const char* place, Call call) {
    try {
        call();
    } catch (...) {
        LogCurrentException(place);
    }
}

// Turns the output on stderr on or off. Diagnostic sinks always receive every line.
void SetLogEnabled(bool enabled);
bool IsLogEnabled();

using LogSink = std::function<void(const LogLine&)>;
// Adds a function that receives every line, even while the log is off. Call the returned function to remove it.
std::function<void()> AddDiagnosticSink(LogSink sink);

}  // namespace engine
