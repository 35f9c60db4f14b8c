/*
 * Shows the cover from its template and turns a tap on its cancel button into a stop request for
 * whoever holds the token.
 */
#include "social/accounts/SignInCover.h"

#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"

namespace brisklane {

DESCRIBE_COMPONENT(SignInCover);

SignInCover& SignInCover::Show() { return CreateFromTemplate("backend/signing_in")->Need<SignInCover>(); }

std::stop_token SignInCover::OfferCancel(const char* textId) {
    text->SetStringId(textId);
    cancelButton->SetActive(true);
    // Each offer has its own source, so the button no longer stops tokens from an earlier offer.
    cancelled = {};
    return cancelled.get_token();
}

void SignInCover::WithdrawCancel() {
    text->SetStringId("strLoading");
    cancelButton->SetActive(false);
}

void SignInCover::OnCancel() {
    cancelled.request_stop();
    Object().Destroy();
}

}  // namespace brisklane
