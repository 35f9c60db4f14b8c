#pragma once

#include "engine/core/Event.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"

namespace brisklane {

using namespace engine;

// What the player sees of a simulated advert: a coloured sheet that counts down. The cross, the back key and the left
// Control key close it at any time.
class AdSheet : public Component {
public:
    // None while another sheet is open.
    static WeakRef<AdSheet> Open(const std::string& name, Color color, float seconds);

    // It earns nothing at its end, and closes then by itself if it has to.
    void FailAtEnd(bool closes) { failure = closes ? Failure::Closes : Failure::Stays; }

    Event<> Finished;  // watched to its end; it stays open
    Event<> Closed;

    WeakRef<Image> backdrop;
    WeakRef<Label> center;
    WeakRef<Label> timer;

    void Update() override;
    void Close();

private:
    void End();

    enum class Failure { None, Stays, Closes } failure = Failure::None;
    std::string name;
    float left = 0;  // seconds
};
BOOST_DESCRIBE_STRUCT(AdSheet, (Component), (backdrop, center, timer, Close))

}  // namespace brisklane
