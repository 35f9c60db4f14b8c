#pragma once

#include <string>

namespace brisklane {

// Returns a `mailto:` link.
std::string MailtoLink(const std::string& receiver, const std::string& subject, const std::string& body);
// Opens a new mail in the device's mail program, where the player can send it. Also shows the address, because there
// may be no mail program.
void WriteMail(const std::string& receiver, const std::string& subject, const std::string& body);

}  // namespace brisklane
