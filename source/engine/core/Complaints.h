#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/core/Finally.h"

namespace engine {

// Collects the warnings and errors that are logged while it lives, each once. Meanwhile the log is silent: whoever
// collects them tells them.
class Complaints {
public:
    Complaints() { SetLogEnabled(false); }
    std::vector<std::string> heard;

private:
    const Finally stop{AddDiagnosticSink([this](const LogLine& line) {
        if (line.severity != Severity::Info && std::ranges::count(heard, line.text) == 0) heard.push_back(line.text);
    })};
    const Finally speakAgain{[wasEnabled = IsLogEnabled()] { SetLogEnabled(wasEnabled); }};
};

}  // namespace engine
