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

// Writes a line to every sink, from any thread.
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

// Logs the exception that is being caught, after the name of the work that it broke off. Only inside a catch block.
void LogCurrentException(std::string_view place);

// Makes the call, and logs what it throws after the name of the place: the caller goes on.
template <class Call>
void CatchAndLog(const char* place, Call call) {
    try {
        call();
    } catch (...) {
        LogCurrentException(place);
    }
}

// The game may silence its log; the diagnostic sinks still hear everything.
void SetLogEnabled(bool enabled);
bool IsLogEnabled();

using LogSink = std::function<void(const LogLine&)>;
// Sinks hear every line, also while the log is off. The answer removes the sink again.
std::function<void()> AddDiagnosticSink(LogSink sink);

}  // namespace engine
