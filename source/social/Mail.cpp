/*
 * Builds a mail link and hands it to the browser layer to open.
 */
#include "social/Mail.h"

#include "foundation/network/UriExtensions.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "sdk/Browser.h"

namespace brisklane {

// Subject and body are escaped because a bare `&` would end the field: `a&b` becomes `a%26b`. The
// receiver goes in as it is.
std::string MailtoLink(const std::string& receiver, const std::string& subject, const std::string& body) {
    return "mailto:" + receiver + "?subject=" + UriExtensions::EscapeDataString(subject) +
           "&body=" + UriExtensions::EscapeDataString(body);
}

void WriteMail(const std::string& receiver, const std::string& subject, const std::string& body) {
    Browser::Instance().Open(MailtoLink(receiver, subject, body));
    TextFeedbackManager::ShowToast("strMailAddress", receiver);
}

}  // namespace brisklane
