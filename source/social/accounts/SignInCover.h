#pragma once

#include <stop_token>

#include "engine/scene/Component.h"
#include "game/texts/TextBrisklane.h"

namespace brisklane {

using namespace engine;

// Covers the game while the player signs in, so that no level, claim or purchase can begin before the progress may
// change.
class SignInCover : public Component {
public:
    static SignInCover& Show();

    // Lets the player stop what is under way, until `WithdrawCancel`.
    std::stop_token OfferCancel(const char* textId = "strLoading");
    void WithdrawCancel();
    void OnCancel();

    WeakRef<TextBrisklane> text;
    WeakRef<SceneObject> cancelButton;

private:
    std::stop_source cancelled;
};
BOOST_DESCRIBE_STRUCT(SignInCover, (Component), (text, cancelButton, OnCancel))

}  // namespace brisklane
