#pragma once

#include <string>

namespace brisklane {

// Opens a page in the browser. Also shows the address, because on some desktops nothing opens.
void OpenPage(const std::string& address);

// Open a page of the game server, or of another site in the settings, and report that to analytics.
void OpenPrivacyPolicy();
void OpenTermsOfService();

// Return addresses, for texts with links.
std::string PrivacyPolicyPage();
std::string TermsOfServicePage();

// Only reports that the player has followed a link: "TermsOfUse", "PrivacyPolicy" or "".
void ReportLegalPage(const std::string& action);

}  // namespace brisklane
