#include "social/Mail.h"

#include "foundation/network/UriExtensions.h"
#include "sdk/Browser.h"

namespace brisklane {

void WriteMail(const std::string& receiver, const std::string& subject, const std::string& body) {
    Browser::Instance().Open("mailto:" + receiver + "?subject=" + UriExtensions::EscapeDataString(subject) +
                             "&body=" + UriExtensions::EscapeDataString(body));
}

}  // namespace brisklane
