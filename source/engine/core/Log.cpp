/*
 * Sends log lines to stderr and to the registered sinks. One recursive lock guards the list of
 * sinks and is held while a line goes out, so lines from different threads don't mix. The switch
 * for stderr leaves the sinks alone.
 */
#include "engine/core/Log.h"

#include <atomic>
#include <cstdio>
#include <list>
#include <mutex>

#include "engine/core/Exception.h"
#include "engine/core/Singleton.h"

namespace engine {
namespace {

std::atomic<bool> enabled = true;
const OnProcessReset forget([] { enabled = true; });

struct Sinks {
    // Recursive, because a sink runs under this lock and may itself call functions that take it on
    // the same thread.
    std::recursive_mutex lock;
    std::list<LogSink> list;
};

Sinks& AllSinks() {
    static Sinks& sinks = *new Sinks;  // never destroyed: used until the process exits
    return sinks;
}

}  // namespace

void WriteLog(Severity severity, std::string_view text) {
    Sinks& sinks = AllSinks();
    std::lock_guard guard(sinks.lock);
    if (enabled) {
        static constexpr const char* names[] = {"", "warning: ", "error: "};
        std::fprintf(stderr, "%s%.*s\n", names[static_cast<int>(severity)], static_cast<int>(text.size()), text.data());
    }
    if (sinks.list.empty()) return;
    const LogLine line{severity, std::string(text)};
    // Steps on before the call, so the iterator stays valid if the sink removes its own entry.
    for (auto sink = sinks.list.begin(); sink != sinks.list.end();) (*sink++)(line);
}

void LogCurrentException(std::string_view place) { LogError("{}: {}", place, Describe(std::current_exception())); }

void SetLogEnabled(bool on) { enabled = on; }
bool IsLogEnabled() { return enabled; }

std::function<void()> AddDiagnosticSink(LogSink sink) {
    Sinks& sinks = AllSinks();
    std::lock_guard guard(sinks.lock);
    auto place = sinks.list.insert(sinks.list.end(), std::move(sink));
    return [&sinks, place] {
        std::lock_guard removal(sinks.lock);
        sinks.list.erase(place);
    };
}

}  // namespace engine
