#pragma once

#include <memory>

namespace brisklane {

class LevelManager;
struct EventLevelOverEventArgs;
struct WonLevel;

// What analytics hears of a level.
class LevelReports {
public:
    explicit LevelReports(LevelManager& level) : level(level) {}

    void LogLevelStartEvent();
    // Half of what the goals want is done.
    void LogHalfWay();
    void LogWin(const WonLevel& won);
    // The level is lost: what is told of it, should the player decline the offer to go on, ends here.
    void NoteLoss();
    void LogLose();
    // The player leaves without a result: counts it, then offers another try.
    void LevelSkipEvent();

private:
    EventLevelOverEventArgs Describe(const char* result) const;
    int ReportedLevel() const;

    LevelManager& level;
    std::shared_ptr<const EventLevelOverEventArgs> loss;
};

}  // namespace brisklane
