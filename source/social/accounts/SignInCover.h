#pragma once

#include <stop_token>

#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// Covers the game while the player signs in, so that no level, claim or purchase can begin before the progress may
// change.
class SignInCover : public Component {
public:
    static SignInCover& Show();

    // Lets the player stop the change to another account.
    std::stop_token OfferCancel();
    void OnCancel();

    WeakRef<SceneObject> cancelButton;

private:
    std::stop_source cancelled;
};
BOOST_DESCRIBE_STRUCT(SignInCover, (Component), (cancelButton, OnCancel))

}  // namespace brisklane
