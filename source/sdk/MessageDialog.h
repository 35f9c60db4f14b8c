#pragma once

#include <string>

#include "engine/core/Task.h"
#include "engine/draw/Label.h"

namespace brisklane {

using namespace engine;

// A simple system dialog with one or two buttons, which simulated SDKs use for messages and questions.
class MessageDialog : public Component {
public:
    // Returns true for the first button. With a single button, the back key also closes the dialog. Throws
    // InvalidOperationException if another system dialog is open.
    static Task<bool> Show(const std::string& heading, const std::string& text, const std::string& first,
                           const std::string& second = {});

    WeakRef<Label> heading, text, first, second;

    void OnFirst() { Answer(true); }
    void OnSecond() { Answer(false); }
    void Back();

private:
    void Answer(bool isFirst);
    TaskSource<bool> result;
};
BOOST_DESCRIBE_STRUCT(MessageDialog, (Component), (heading, text, first, second, OnFirst, OnSecond, Back))

}  // namespace brisklane
