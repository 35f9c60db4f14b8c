#include "meta_shell/dialogs/OpenHyperlinks.h"

#include "engine/scene/Describe.h"
#include "engine/ui/TextLinks.h"
#include "meta_shell/dialogs/LegalPages.h"

namespace brisklane {

using namespace engine;

DESCRIBE_COMPONENT(OpenHyperlinks);

namespace {

void Open(const std::string& address, int place) {
    OpenPage(address);
    ReportLegalPage(place == 0 ? "TermsOfUse" : place == 1 ? "PrivacyPolicy" : "");
}

}  // namespace

void OpenHyperlinks::Start() { Object().Get<TextLinks>()->tapped.Add(this, Open); }

}  // namespace brisklane
