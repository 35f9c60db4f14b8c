#pragma once

namespace brisklane {

class LevelManager;
struct EventLevelOverEventArgs;

// What analytics hears of a level.
class LevelReports {
public:
    explicit LevelReports(LevelManager& level) : level(level) {}

    void LogLevelStartEvent();
    // Half of what the goals want is done.
    void LogHalfWay();
    void LogWin();
    // The player declined the offer to go on.
    void LogLose();
    // The player leaves without a result: counts it, then offers another try.
    void LevelSkipEvent();

private:
    EventLevelOverEventArgs Describe(const char* result) const;
    int ReportedLevel() const;

    LevelManager& level;
};

}  // namespace brisklane
