/*
 * Opens the backend's web pages as a browser would and checks which language, which version and
 * which escaping a visitor gets. Each test has its own running backend, and Open reduces a reply
 * to one string that the tests search for fragments of HTML. Tests replace pages through files in
 * the data folder or by pointing Content to another root, which has to be set back because it is
 * global.
 */
#include <gmock/gmock.h>

#include "engine/core/Content.h"
#include "engine/core/Finally.h"
#include "engine/core/Json.h"
#include "engine/data/Files.h"
#include "engine/data/HostOverride.h"
#include "tests/kit/RealBackend.h"
#include "tests/kit/WorldTest.h"

using namespace engine;
using testing::AllOf;
using testing::HasSubstr;

namespace {

class PagesTest : public kit::WorldTest {
protected:
    // Requests a page like a browser, which knows nothing about the game.
    std::string Open(const std::string& address, const std::string& languages = "en") {
        HttpRequest request{.Uri = HostOverride::ForBrowser(address)};
        request.SetHeader("Accept-Language", languages);
        const HttpResponse response = Finish(HttpClient().Send(std::move(request)));
        // An error comes back as its status, such as "404", so the text of an error page can't
        // satisfy a test by accident.
        return response.Status == 200 ? response.Content : std::to_string(response.Status);
    }

    const kit::RealBackend services;
    const std::string terms = "https://backend.brisklane.example/terms-of-service",
                      privacy = "https://backend.brisklane.example/privacy-policy";
};

}  // namespace

TEST_F(PagesTest, BrowsersGetTheirLanguage) {
    // A language without a page is skipped: "pl, PT-br;q=0.5" ends at Portuguese, whatever the
    // case and the region. Paths, wildcards and empty entries lead to English.
    const std::pair<const char*, const char*> cases[] = {{"de-DE,de;q=0.9,en;q=0.8", "de"},
                                                         {"pl, PT-br;q=0.5", "pt"},
                                                         {"fr", "fr"},
                                                         {"it", "it"},
                                                         {"es", "es"},
                                                         {"../../levels/1", "en"},
                                                         {"*", "en"},
                                                         {",", "en"}};
    for (const auto& [languages, expected] : cases)
        for (const std::string& page : {terms, privacy})
            EXPECT_THAT(Open(page, languages), HasSubstr(std::string("<html lang=\"") + expected)) << languages;
}

TEST_F(PagesTest, PagesOfTheOperatorReplaceOursInAllLanguages) {
    ReplaceFile(data.folder / "services/pages/privacy-policy/de.html", "Ich bin verantwortlich.");
    // French has a built-in page, yet one German file of the operator is enough to replace it.
    for (const char* language : {"de", "fr"})
        EXPECT_THAT(Open(privacy, language), HasSubstr("Ich bin verantwortlich.")) << language;
    EXPECT_THAT(Open(terms), HasSubstr("<h1>Terms of service</h1>"));
}

TEST_F(PagesTest, CampaignsLeadToTheirPages) {
    const std::string reply = kit::TestClient().Request("POST", "/v1.0/crosspromo/match", "{}").Content;
    const Value json = ParseJson(reply);
    for (const Value& entry : *json.As<Value::Map>()->Find("campaigns")->As<Value::List>()) {
        const auto& creative = *entry.As<Value::Map>()->Find("creative")->As<Value::Map>();
        const std::string title = *creative.Find("popuploc")->As<Value::Map>()->Find("title")->As<std::string>();
        // The page must be found although the link carries a query.
        EXPECT_THAT(Open(*creative.Find("actionLink")->As<std::string>() + "?_p=1"), HasSubstr("<h1>" + title));
    }
    const std::string pier = "https://backend.brisklane.example/campaigns/lantern_pier";
    EXPECT_THAT(Open(pier, "pl, de;q=0.5"), AllOf(HasSubstr("<html lang=\"de\">"), HasSubstr("<h1>Laternensteg")));
    EXPECT_THAT(Open(pier, "pl"), HasSubstr("<html lang=\"en\">"));
    EXPECT_EQ(Open("https://backend.brisklane.example/campaigns/unknown"), "404");
}

TEST_F(PagesTest, TextsOfCampaignsAreNoHtml) {
    // Restores the root even if an exception ends the test.
    const Finally back([] { Content::SetRoot(); });
    Content::SetRoot(data.folder / "content");
    ReplaceFile(data.folder / "content/pages/head.html", "");
    ReplaceFile(data.folder / "content/pages/campaign.html", R"(<img src="{3}">{0}|{1}|{2})");
    ReplaceFile(data.folder / "content/campaigns/campaigns.json",
                R"({"campaigns":[{"id":"a","creative":{"source":"\"a.ogv",
                    "popuploc":{"en":{"title":"<b>{1}","body":"Tom & 'Ann'","bottom":"<p>"}}}}]})");
    // The title "<b>{1}" keeps its "{1}", because inserted texts are not searched for placeholders
    // again. The image takes the name of the video, with .png instead of .ogv, and its quote is
    // escaped too.
    EXPECT_THAT(Open("https://backend.brisklane.example/campaigns/a"),
                HasSubstr(R"(<img src="/media/1/&#34;a.png">&#60;b&#62;{1}|Tom &#38; &#39;Ann&#39;|&#60;p&#62;)"));
}
