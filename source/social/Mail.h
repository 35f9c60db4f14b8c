#pragma once

#include <string>

namespace brisklane {

// Begins a mail in the phone's mail program; the player sends it.
void WriteMail(const std::string& receiver, const std::string& subject, const std::string& body);

}  // namespace brisklane
