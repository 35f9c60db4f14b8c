#include <gmock/gmock.h>

#include "app/ContentCheck.h"
#include "engine/data/Files.h"
#include "game/texts/LanguageManager.h"
#include "playtest/Sandbox.h"
#include "playtest/ScreenCheck.h"
#include "tests/kit/WorldTest.h"

using namespace brisklane;
using testing::ElementsAre;
using testing::HasSubstr;

using ContentCheckTest = kit::WorldTest;

TEST_F(ContentCheckTest, ScreensThatTheGameCannotShowAreRefused) {
    const Sandbox sandbox;
    LanguageManager::Instance().LoadBuiltInTexts();
    const std::pair<const char*, const char*> cases[] = {
        {"<Label wrap='fase'/>", "\"fase\" is not true or false"},
        {"<TextBrisklane stringID='strPlai'/>", "did you mean strPlay?"},
        {"<Button press='OnConfrim'/>", "did you mean"},
        {"<Animator states='popop'/>", "there is no animator popop"},
        {"<Image sprite='ui/coinn'/>", "did you mean ui/coin?"},
    };
    for (const auto& [component, error] : cases)
        EXPECT_THAT(CheckTemplate("<object size='9 9'>\n" + std::string(component) + "</object>", "a.xml"),
                    ElementsAre(AllOf(testing::StartsWith("a.xml:2: "), HasSubstr(error))));
    // The object that uses the template has this function.
    EXPECT_THAT(CheckTemplate("<object size='9 9'><Button press='ClosePopup'/></object>", "a.xml"), ElementsAre());
}

TEST_F(ContentCheckTest, TextsAndNamesInTheSourceCodeAreChecked) {
    const Sandbox sandbox;
    const std::filesystem::path project = data.folder / "project";
    std::filesystem::create_directories(project / "content/levels");
    std::filesystem::create_directories(project / "content/templates");
    engine::ReplaceFile(project / "content/art/ui/coin_1.svg", "");
    engine::ReplaceFile(project / "content/texts/a.json", R"({"strLevelNumber": {
        "en": "Level {0}",
        "fr": "Niveau {0"}})");
    engine::ReplaceFile(project / "source/a.cpp", R"(
        Find("ui/coin_" + number, fmt::format("ui/coin_{}", number), "ui/coin_1", "text/html", "strPlay");
        Find("ui/coin_2");
        Find("strPlai");)");
    EXPECT_THAT(
        CheckContent(project / "content"),
        ElementsAre(HasSubstr("texts/a.json:3: strLevelNumber.fr: \"Niveau {0\" has an invalid placeholder"),
                    HasSubstr("source/a.cpp:3: there is no image or template ui/coin_2; did you mean ui/coin_1?"),
                    HasSubstr("source/a.cpp:4: there is no text strPlai; did you mean strPlay?")));
}
