#pragma once

#include "engine/core/Event.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"

namespace brisklane {

using namespace engine;

// A simulated ad: a coloured full-screen dialog with a countdown. The player can close it at any time with the cross,
// the back key or the left Control key.
class AdView : public Component {
public:
    // Empty if another system dialog is open.
    static WeakRef<AdView> Open(const std::string& name, Color color, float seconds);

    // Makes the ad fail at the end, so that it earns nothing. If `closes` is true, it also closes by itself.
    void FailAtEnd(bool closes) { failure = closes ? Failure::Closes : Failure::Stays; }

    Event<> Finished;  // watched to the end; the ad stays open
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
BOOST_DESCRIBE_STRUCT(AdView, (Component), (backdrop, center, timer, Close))

}  // namespace brisklane
