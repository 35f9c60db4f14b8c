/*
 * Runs a simulated ad: Open builds the dialog from a template and sets its countdown, Update
 * counts down by the frame time, and End shows the result. An ad that finishes stays open until
 * Close.
 */
#include "sdk/AdView.h"

#include <boost/algorithm/string/case_conv.hpp>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/device/Input.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"
#include "sdk/SystemDialog.h"

namespace brisklane {

DESCRIBE_COMPONENT(AdView);

constexpr Color finishedColor{0.4f, 1, 0.4f, 1};
constexpr Color failedColor{1, 0.3f, 0.3f, 1};

WeakRef<AdView> AdView::Open(const std::string& name, Color color, float seconds) {
    if (SystemDialog::Instance()) return {};
    const WeakRef<SceneObject> made = CreateFromTemplate("phone/ad");
    if (!made) return {};
    AdView& view = made->Need<AdView>();
    view.name = name;
    view.left = seconds;
    view.backdrop->color = color;
    view.center->text = Format("SHOWING {0}\n\nTap LeftCtrl\n to close", boost::to_upper_copy(name));
    return &view;
}

void AdView::Update() {
    if (Input::KeyPressed(Key::Control)) return Close();
    // Keeps End from running again on later frames, while the Control key above still closes an ad
    // whose time is up.
    if (left <= 0) return;
    left -= Clock::UnscaledFrameTime();
    // Rounds up, so 4.2 seconds left shows as 5.
    timer->text = Format("{0} will finish in {1}", name, std::ceil(left));
    if (left <= 0) End();
}

void AdView::End() {
    const bool isFinished = failure == Failure::None;
    timer->text = Format(isFinished ? "{0} is finished" : "{0} has failed", name);
    timer->color = isFinished ? finishedColor : failedColor;
    if (isFinished) return Finished();
    // With Stays, the failed ad remains until the player closes it.
    if (failure == Failure::Closes) Close();
}

void AdView::Close() {
    Object().Destroy();
    Closed();
}

}  // namespace brisklane
