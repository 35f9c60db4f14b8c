#pragma once

#include <boost/describe/class.hpp>
#include <string>
#include <vector>

namespace brisklane {

struct ControlReport {
    std::string at;  // "X,Y", as the command "tap" takes it
    std::string path;
    std::string text;
};
BOOST_DESCRIBE_STRUCT(ControlReport, (), (at, path, text))

// Lists the controls that a script can press, and values that show whether the game is stuck.
struct ScreenReport {
    std::string popup;  // the top one; empty if none is open
    double timeScale = 1;
    std::string level;                    // its state; empty outside levels
    std::string music;                    // what is playing; "off" if the player has switched it off
    std::vector<ControlReport> controls;  // topmost first

    static ScreenReport Now();
};
BOOST_DESCRIBE_STRUCT(ScreenReport, (), (popup, timeScale, level, music, controls))

// Pixels per canvas unit.
float CanvasScale();

}  // namespace brisklane
