#pragma once

#include <string>

namespace brisklane {

// By which mail programs begin a mail.
std::string MailAddress(const std::string& receiver, const std::string& subject, const std::string& body);
// Begins a mail in the phone's mail program; the player sends it. Tells the address, too: there may be none.
void WriteMail(const std::string& receiver, const std::string& subject, const std::string& body);

}  // namespace brisklane
