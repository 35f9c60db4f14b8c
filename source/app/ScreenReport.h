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

// Where the game stands, for scripts: what can be pressed, and what shows whether it is stuck.
struct ScreenReport {
    std::string popup;  // the one on top; empty without any
    double timeScale = 1;
    std::string level;                    // its state; empty at home
    std::string music;                    // that is heard; "off" for a player who wants none
    std::vector<ControlReport> controls;  // topmost first

    static ScreenReport Now();
};
BOOST_DESCRIBE_STRUCT(ScreenReport, (), (popup, timeScale, level, music, controls))

// Of a canvas unit, on the screen.
float CanvasScale();

}  // namespace brisklane
