#pragma once

#include <string>

namespace brisklane {

// In the browser. The player is told the address as well, as a desktop may show nothing.
void OpenPage(const std::string& address);

// Open the maker's pages outside of the game, and report it.
void OpenPrivacyPolicy();
void OpenTermsOfService();

// Their addresses, for texts that link to them.
std::string PrivacyPolicyPage();
std::string TermsOfServicePage();

// The report alone, for other links to them; "TermsOfUse", "PrivacyPolicy" or nothing.
void ReportLegalPage(const std::string& action);

}  // namespace brisklane
