#pragma once

#include <string>

#include "engine/core/Task.h"
#include "engine/draw/Label.h"
#include "engine/ui/InputField.h"

namespace brisklane {

using namespace engine;

// The login dialog of simulated networks. Any name is accepted.
class SignInDialog : public Component {
public:
    // Returns the name that the player has entered. Returns "cancelled" if the player cancels or another system dialog
    // is open.
    static Task<std::string> Show(const std::string& network);

    WeakRef<Label> heading;
    WeakRef<InputField> name;

    void OnSignIn();
    void OnCancel() { Answer("cancelled"); }

private:
    void Answer(std::string choice);
    TaskSource<std::string> result;
};
BOOST_DESCRIBE_STRUCT(SignInDialog, (Component), (heading, name, OnSignIn, OnCancel))

}  // namespace brisklane
