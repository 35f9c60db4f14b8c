#pragma once

namespace brisklane {

class LevelManager;

// What analytics hears of a level.
class LevelReports {
public:
    explicit LevelReports(LevelManager& level) : level(level) {}

    void LogLevelStartEvent();
    void LogWin();
    // The player leaves without a result: counts it, then offers another try.
    void LevelSkipEvent();

private:
    LevelManager& level;
};

}  // namespace brisklane
