#include "meta_shell/dialogs/LegalPages.h"

#include "engine/core/Records.h"
#include "foundation/Settings.h"
#include "sdk/Browser.h"

namespace brisklane {

namespace {

struct LegalPagesSettings {
    static constexpr const char* settingsId = "brisklane.legal";

    std::string Site = "https://www.brisklane.example";
};
BOOST_DESCRIBE_STRUCT(LegalPagesSettings, (), (Site))

void Open(const char* path) { Browser::Instance().Open(Settings::Fetch<LegalPagesSettings>()->Site + path); }

}  // namespace

void OpenPrivacyPolicy() { Open("/privacy-policy"); }
void OpenTermsOfService() { Open("/terms-of-service"); }

}  // namespace brisklane

RECORD_JSON(brisklane::LegalPagesSettings)
