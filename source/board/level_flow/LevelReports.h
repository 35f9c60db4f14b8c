#pragma once

#include <memory>

namespace brisklane {

class LevelManager;
struct EventLevelOverEventArgs;
struct WonLevel;

class LevelReports {
public:
    explicit LevelReports(LevelManager& level) : level(level) {}

    void LogLevelStartEvent();
    void LogHalfWay();
    void LogWin(const WonLevel& won);
    // Remembers how the level was lost. `LogLose` reports it if the player doesn't continue.
    void NoteLoss();
    void LogLose();
    // Reports that the player leaves without a result, then offers another try.
    void LevelSkipEvent();

private:
    EventLevelOverEventArgs Describe(const char* result) const;
    int ReportedLevel() const;

    LevelManager& level;
    std::shared_ptr<const EventLevelOverEventArgs> loss;
};

}  // namespace brisklane
