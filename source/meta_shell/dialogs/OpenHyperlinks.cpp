#include "engine/scene/Component.h"
#include "engine/scene/Describe.h"
#include "engine/ui/TextLinks.h"
#include "meta_shell/dialogs/LegalPages.h"

namespace brisklane {

using namespace engine;

// Opens the links in its object's label, which needs `TextLinks`. The first link must lead to the terms of use, the
// second one to the privacy policy.
class OpenHyperlinks : public engine::Component {
public:
    void Start() override;
};
BOOST_DESCRIBE_STRUCT(OpenHyperlinks, (engine::Component), ())

DESCRIBE_COMPONENT(OpenHyperlinks);

namespace {

void Open(const std::string& address, int place) {
    OpenPage(address);
    ReportLegalPage(place == 0 ? "TermsOfUse" : place == 1 ? "PrivacyPolicy" : "");
}

}  // namespace

void OpenHyperlinks::Start() { Object().Need<TextLinks>().tapped.Add(this, Open); }

}  // namespace brisklane
