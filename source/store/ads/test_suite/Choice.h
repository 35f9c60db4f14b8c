#pragma once

#include "engine/core/Event.h"
#include "engine/draw/Label.h"

namespace brisklane {

using namespace engine;

// Lets the player choose one of several words, with a button on each side.
class Choice : public Component {
public:
    WeakRef<Label> value;

    Event<const std::string&> Changed;  // raised when the player chooses another word

    // Selects `chosen` if it is in the list, else the first word.
    void SetOptions(std::vector<std::string> options, const std::string& chosen);
    const std::string& Chosen() const { return options[index]; }
    void OnMinus() { Step(options.size() - 1); }
    void OnPlus() { Step(1); }

private:
    void Step(std::size_t steps);
    void ShowChosen();

    std::vector<std::string> options{""};
    std::size_t index = 0;
};
BOOST_DESCRIBE_STRUCT(Choice, (Component), (value, OnMinus, OnPlus))

}  // namespace brisklane
