#pragma once

#include <string>

#include "engine/core/Task.h"
#include "engine/draw/Label.h"

namespace brisklane {

using namespace engine;

// What the player sees of a simulated service that asks or tells something: a plain sheet with one or two buttons.
class ServiceSheet : public Component {
public:
    // True for the first button. A sheet with one button alone also closes with the back key. Fails while another
    // sheet is open.
    static Task<bool> Ask(const std::string& heading, const std::string& text, const std::string& first,
                          const std::string& second = {});

    WeakRef<Label> heading, text, first, second;

    void OnFirst() { Answer(true); }
    void OnSecond() { Answer(false); }
    void Back();

private:
    void Answer(bool isFirst);
    TaskSource<bool> answer;
};
BOOST_DESCRIBE_STRUCT(ServiceSheet, (Component), (heading, text, first, second, OnFirst, OnSecond, Back))

}  // namespace brisklane
