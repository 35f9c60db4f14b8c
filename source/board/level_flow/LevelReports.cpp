#include "board/level_flow/LevelReports.h"

namespace brisklane {

void LevelReports::LogLevelStartEvent() {}
void LevelReports::LogWin() {}
void LevelReports::LevelSkipEvent() {}

}  // namespace brisklane
