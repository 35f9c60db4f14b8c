#pragma once

#include <string>

namespace brisklane {

// Opens a page in the browser. The player is told the address as well, as a desktop may show nothing.
void OpenPage(const std::string& address);

// Open the maker's pages outside of the game, and report it.
void OpenPrivacyPolicy();
void OpenTermsOfService();

// Their addresses, for texts that link to them.
std::string PrivacyPolicyPage();
std::string TermsOfServicePage();

// Only reports that the player opened one of them by another link: "TermsOfUse", "PrivacyPolicy" or "".
void ReportLegalPage(const std::string& action);

}  // namespace brisklane
