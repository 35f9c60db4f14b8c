#include "social/accounts/SignInCover.h"

#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"

namespace brisklane {

DESCRIBE_COMPONENT(SignInCover);

SignInCover& SignInCover::Show() { return CreateFromTemplate("backend/signing_in")->Need<SignInCover>(); }

std::stop_token SignInCover::OfferCancel() {
    cancelButton->SetActive(true);
    return cancelled.get_token();
}

// The running request still has to end, which takes some seconds at most.
void SignInCover::OnCancel() {
    cancelButton->SetActive(false);
    cancelled.request_stop();
}

}  // namespace brisklane
