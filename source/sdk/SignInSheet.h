#pragma once

#include <string>

#include "engine/core/Task.h"
#include "engine/draw/Label.h"
#include "engine/ui/InputField.h"

namespace brisklane {

using namespace engine;

// What the player sees of a simulated network's sign-in: anybody may sign in under any name.
class SignInSheet : public Component {
public:
    // The name of the one who signs in; "cancelled" for nobody, and while another sheet is open.
    static Task<std::string> Ask(const std::string& network);

    WeakRef<Label> heading;
    WeakRef<InputField> name;

    void OnSignIn();
    void OnCancel() { Answer("cancelled"); }

private:
    void Answer(std::string choice);
    TaskSource<std::string> answer;
};
BOOST_DESCRIBE_STRUCT(SignInSheet, (Component), (heading, name, OnSignIn, OnCancel))

}  // namespace brisklane
