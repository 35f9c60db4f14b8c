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
    void Offer(std::vector<std::string> words, const std::string& chosen);
    const std::string& Chosen() const { return words[index]; }
    void OnMinus() { Turn(words.size() - 1); }
    void OnPlus() { Turn(1); }

private:
    void Turn(std::size_t steps);
    void ShowChosen();

    std::vector<std::string> words{""};
    std::size_t index = 0;
};
BOOST_DESCRIBE_STRUCT(Choice, (Component), (value, OnMinus, OnPlus))

}  // namespace brisklane
