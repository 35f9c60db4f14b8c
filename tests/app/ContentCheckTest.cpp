/*
 * Tests the checks that find mistakes in content before players meet them. The first tests call
 * CheckTemplate, CheckContent and FindErrorsInOtherFiles directly with small broken inputs and
 * compare the messages, which begin with the file and, where known, the line. GameCheckTest
 * instead runs the program with --check on a changeable copy of the content and reads its errors
 * from stderr. Most cases break one detail of valid content, so that a message can be traced to
 * that detail.
 */
#include <boost/algorithm/string/replace.hpp>
#include <boost/regex.hpp>
#include <gmock/gmock.h>

#include "app/ContentCheck.h"
#include "engine/core/BoostProcess.h"
#include "engine/core/Content.h"
#include "engine/core/Json.h"
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "game/config/DocumentErrors.h"
#include "game/texts/LanguageManager.h"
#include "playtest/Sandbox.h"
#include "playtest/ScreenCheck.h"
#include "tests/kit/WorldTest.h"

using namespace brisklane;
using testing::ElementsAre;
using testing::HasSubstr;

namespace fs = std::filesystem;

using ContentCheckTest = kit::WorldTest;

TEST_F(ContentCheckTest, ScreensThatTheGameCannotShowAreRefused) {
    const Sandbox sandbox;
    LanguageManager::Instance().LoadBuiltInTexts();
    // Each component has one mistake, paired with a part of the message it must cause.
    const std::pair<const char*, const char*> cases[] = {
        {"<Label wrap='fase'/>", "\"fase\" is not true or false"},
        {"<TextBrisklane stringID='strPlai'/>", "did you mean strPlay?"},
        {"<TextBrisklane stringID='StrPlay'/>", "there is no text StrPlay"},
        {"<Button press='OnConfrim'/>", "did you mean"},
        {"<Button sound='clik'/>", "there is no sound \"clik\""},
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
    // An empty file is enough here, because the names in the source code are compared with the
    // names of files. It also makes ui/coin_1 the suggestion for ui/coin_2.
    engine::ReplaceFile(project / "content/art/ui/coin_1.svg", "");
    // The French text is on the third line of the file, which the expected message names.
    engine::ReplaceFile(project / "content/texts/a.json", R"({"strLevelNumber": {
        "en": "Level {0}",
        "fr": "Niveau {0"}})");
    engine::ReplaceFile(project / "source/a.cpp", R"(
        Find("ui/coin_" + number, fmt::format("ui/coin_{}", number), "ui/coin_1", "text/html", "strPlay");
        Find("ui/coin_2");
        Find("strPlai");)");
    // Only a release can bring the poster of a quest.
    engine::ReplaceFile(
        project / "content/configs/QUEST_CONFIG.json",
        boost::replace_first_copy(engine::Content::Read("configs/QUEST_CONFIG.json").value(), "fruit_b", "pear_b"));
    // The five matchers must fit all errors in this order, so the test also fails if one of the
    // valid names above is reported.
    EXPECT_THAT(
        CheckContent(project / "content"),
        ElementsAre(HasSubstr("texts/a.json:3: strLevelNumber.fr: \"Niveau {0\" has an invalid placeholder"),
                    HasSubstr("source/a.cpp:3: there is no image or template ui/coin_2; did you mean ui/coin_1?"),
                    HasSubstr("source/a.cpp:4: there is no text strPlai; did you mean strPlay?"),
                    HasSubstr("configs/QUEST_CONFIG.json: there is no text pear_basket_lose_msg"),
                    HasSubstr("art/quests/pear_basket.svg: the quest pear_basket needs a poster")));
}

// The rules are those for configuration documents.
TEST_F(ContentCheckTest, FilesThatCannotBePublishedAreChecked) {
    const Sandbox sandbox;
    LanguageManager::Instance().LoadBuiltInTexts();
    const std::string news = "news/topics.json", campaigns = "campaigns/examples.json",
                      adapters = "AdSystem/AdAdapterList.json";
    // Each case replaces the first occurrence of "from" in a built-in file by "to". The interval,
    // for example, is 259200000000000 nanoseconds, or 259200 seconds, which is three days; the
    // shortened number is what someone would write who thinks in seconds.
    const struct {
        std::string file, from, to, error;
    } cases[] = {
        {news, "RewardList", "RewardLst", "json:8: Topics.0.RewardLst: the game doesn't read this; did you mean"},
        {news, "\"Shovel\"", "\"Shovl\"",
         "json:8: Topics.0.RewardList.1: there is no gift \"Shovl\"; did you mean Shovel?"},
        {news, "\"TopicTitle\": \"strNewsTools\",", "", "Topics.1 is incomplete: add TopicTitle"},
        {news, "strNewsToolsText", "strNewsToolText", "did you mean strNewsToolsText?"},
        {news, "news_tools", "news_welcome", "Topics.1.TopicID: each article needs its own id"},
        {campaigns, "SessionStart", "SesionStart", "json:9: campaigns.0.placement"},
        {campaigns, "harbour.png", "harbor.png", "there is no media/harbor.png"},
        {campaigns, "\"sourceEmbedded\"", R"("actionLink": "", "sourceEmbedded")", "must begin with https://"},
        {campaigns, "259200000000000", "259200", "intervals are in nanoseconds"},
        {campaigns, "\"title\": \"Harbour Lights\",", "", "campaigns.0.creative.popuploc.en is incomplete: add title"},
        {adapters, "Adapters", "Adaptrs", "json:1: Adaptrs: the game doesn't read this; did you mean Adapters?"},
    };
    for (const auto& [file, from, to, error] : cases) {
        const std::string text = engine::Content::Read(file).value();
        engine::ReplaceFile(data.folder / file, text);
        // The unchanged file must pass first; otherwise an error found after the replacement could
        // have been there before.
        EXPECT_THAT(FindErrorsInOtherFiles(data.folder), ElementsAre());
        engine::ReplaceFile(data.folder / file, boost::replace_first_copy(text, from, to));
        // Contains allows further errors, since one change can break several rules. If "from" were
        // no longer in the file, the text would stay unchanged and this would fail.
        EXPECT_THAT(FindErrorsInOtherFiles(data.folder), testing::Contains(HasSubstr(error)));
        // The next case must not find the errors of this one.
        std::filesystem::remove(data.folder / file);
    }
    // An article needs no subtitle.
    engine::ReplaceFile(data.folder / news,
                        boost::replace_first_copy(engine::Content::Read(news).value(), "strNewsToolsSub", ""));
    EXPECT_THAT(FindErrorsInOtherFiles(data.folder), ElementsAre());
}

// Starts the real program with a copy of the content, because each game needs a process of its own.
class GameCheckTest : public kit::WorldTest {
protected:
    GameCheckTest() {
        // The program is expected beside the tests' own. Its copy lies next to the folder
        // "content", which the tests can change.
        fs::copy_file(fs::read_symlink("/proc/self/exe").replace_filename("brisklane"), folder.path / "brisklane");
        fs::create_directories(folder.path / "project/levels");
        fs::create_directory(content);
        for (const auto& entry : fs::directory_iterator(engine::Content::Root())) {
            const fs::path name = entry.path().filename();
            // Only these three folders are real copies. The others are links to the real content,
            // so a test must not write into them: it would change the files of the project.
            if (name == "templates" || name == "configs" || name == "scenes")
                fs::copy(entry, content / name, fs::copy_options::recursive);
            else
                fs::create_symlink(entry, content / name);
        }
    }
    std::vector<std::string> Check() const {
        bp::ipstream errors;
        bp::child program(bp::exe = (folder.path / "brisklane").string(),
                          bp::args = {"--check", (folder.path / "project").string()}, bp::std_err > errors);
        std::vector<std::string> lines;
        // Reads until the program closes its stderr, and only then waits for it. The other way
        // round, a program with more errors than the pipe can hold would block, and both would
        // wait forever.
        for (std::string line; std::getline(errors, line);) lines.push_back(line);
        program.wait();
        // Each line counts as an error, so the exit code must be 1 exactly when there was output.
        EXPECT_EQ(program.exit_code(), lines.empty() ? 0 : 1);
        return lines;
    }
    // Replaces the first match. Returns the old text of the file.
    std::string Replace(const char* file, const char* pattern, const std::string& replacement) const {
        const std::string old = engine::ReadFile(content / file).value();
        // A dot also matches line breaks in Boost's expressions, so a pattern such as .*? can
        // reach a member some lines further down.
        const std::string changed =
            boost::regex_replace(old, boost::regex(pattern), replacement, boost::format_first_only);
        // Fails when the content has changed so much that the pattern no longer fits, because the
        // test would then check unchanged files.
        EXPECT_NE(old, changed) << file << " has no " << pattern;
        engine::ReplaceFile(content / file, changed);
        return old;
    }

    const engine::TemporaryFolder folder{[] {  // in the build folder, because programs may not run in /tmp
        std::string path = fs::read_symlink("/proc/self/exe").replace_filename("check-XXXXXX");
        return std::string(mkdtemp(path.data()));
    }()};
    // Must be declared after "folder", whose path it uses: members are initialized in the order of
    // their declaration.
    const fs::path content = folder.path / "content";
};

TEST_F(GameCheckTest, OrdinaryChangesAreAccepted) {
    EXPECT_THAT(Check(), ElementsAre());
    // A decoration may give no points, or cost more than players have.
    Replace("configs/TASK_CONFIG.json", R"re(("sweep_leaves".*?"Cost": )2(.*?"PopularityPoints": )10)re",
            "${1}1500${2}0");
    // Gives fruit_stall the 10 points that sweep_leaves lost, so the two still have 20 together.
    // The braces separate the group's number from the digits that follow it.
    Replace("configs/TASK_CONFIG.json", R"re(("fruit_stall".*?"PopularityPoints": )10)re", "${1}20");
    // These features may open later, or only in the league.
    Replace("configs/STAR_TOURNAMENT_CONFIG.json", R"("UnlockLevel": \d+)", R"("UnlockLevel": 42)");
    // 81 is one more than MaxLevels in this document.
    Replace("configs/MISCELLANEOUS_CONFIG.json", R"("UnlockLevel": \d+)", R"("UnlockLevel": 81)");
    // A new game may begin with a single area.
    const fs::path areas = content / "configs/TASK_CONFIG.json";
    // This must come after the replacements in the same file: WriteJson puts no space after a
    // colon, which their patterns require.
    engine::Value::Map document = engine::ParseObject(engine::ReadFile(areas).value());
    document.Find("Projects")->As<engine::Value::List>()->resize(1);
    engine::ReplaceFile(areas, engine::WriteJson(document));
    EXPECT_THAT(Check(), ElementsAre());
}

TEST_F(GameCheckTest, MistakesThatStopPlayersAreReportedWithTheirFiles) {
    // "place" is where the error is reported, which can differ from the changed file: without its
    // button, play_button.xml causes an error in hub.xml.
    const struct {
        const char *file, *pattern, *place, *error;
    } cases[] = {
        {"templates/popups/LANG_POPUP.xml", "confirm=\"Frame/Confirm\"",
         "templates/popups/LANG_POPUP.xml:2: ", "<LangPopup> lacks confirm"},
        {"templates/narration/character.xml", "<ClipPlayer .*?/>", "templates/narration/",
         "has no ClipPlayer; see also templates/narration/character.xml"},
        {"scenes/mural.xml", "<Canvas order=\"210\"/>", "scenes/mural.xml:", "Narration is never drawn"},
        {"templates/level_screens/play_button.xml", "<Button press=\"Play\"/>",
         "templates/home/hub.xml:", "nothing happens after a tap on"},
    };
    for (const auto& [file, pattern, place, error] : cases) {
        const std::string old = Replace(file, pattern, "");
        EXPECT_THAT(Check(), testing::Contains(AllOf(testing::StartsWith(place), HasSubstr(error))));
        // Puts the old text back, so that each run sees a single mistake.
        engine::ReplaceFile(content / file, old);
    }
}
