#pragma once

namespace brisklane {

// Open the maker's pages outside of the game.
void OpenPrivacyPolicy();
void OpenTermsOfService();

}  // namespace brisklane
