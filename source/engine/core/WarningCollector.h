#pragma once

#include <algorithm>
#include <atomic>
#include <string>
#include <vector>

#include "engine/core/Finally.h"

namespace engine {

// Collects the warnings and errors that are logged while it lives, without duplicates. It also turns the log off, so
// the caller has to report them.
class WarningCollector {
public:
    WarningCollector() {
        SetLogEnabled(false);
        ++collectors;
    }
    ~WarningCollector() { --collectors; }
    std::vector<std::string> messages;

    // True while somebody is validating data, and wants warnings that would only clutter players' logs.
    static bool IsActive() { return collectors > 0; }

private:
    static inline std::atomic<int> collectors = 0;
    const Finally stop{AddDiagnosticSink([this](const LogLine& line) {
        if (line.severity != Severity::Info && std::ranges::count(messages, line.text) == 0)
            messages.push_back(line.text);
    })};
    const Finally restoreLog{[wasEnabled = IsLogEnabled()] { SetLogEnabled(wasEnabled); }};
};

}  // namespace engine
