#pragma once

#include <fmt/core.h>
#include <functional>
#include <string>
#include <string_view>

namespace engine {

enum class Severity { Info, Warning, Error };

struct LogLine {
    Severity severity;
    std::string text;
};

// Safe on every thread.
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

// Call this only inside a catch block. `place` names the work that the exception has interrupted.
void LogCurrentException(std::string_view place);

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
// Call the returned function to remove the sink.
std::function<void()> AddDiagnosticSink(LogSink sink);

}  // namespace engine
