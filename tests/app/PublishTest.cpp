#include <boost/algorithm/string/replace.hpp>
#include <gmock/gmock.h>

#include "app/ServicesAlone.h"
#include "engine/core/Content.h"
#include "engine/data/Files.h"
#include "tests/kit/WorldTest.h"

using namespace engine;
using namespace brisklane;
using testing::AllOf;
using testing::HasSubstr;

class PublishTest : public kit::WorldTest {
protected:
    PublishTest() {
        options.data = data.folder;
        options.publish = data.folder / "new";
    }
    std::string Refusal() const {
        try {
            Publish(options);
            return "";
        } catch (const Exception& error) {
            return error.what();
        }
    }

    Options options;
};

// It would keep every player at that level.
TEST_F(PublishTest, ALevelThatCannotBeReadIsRefusedByName) {
    const std::filesystem::path level = data.folder / "new/levels/1.txt";
    const std::string whole = *ReadFile(Content::Root() / "levels/1.txt");
    for (const std::string& broken : {std::string(), whole.substr(0, whole.size() / 2), std::string("<html></html>")}) {
        ReplaceFile(level, broken);
        EXPECT_THAT(Refusal(), HasSubstr("1.txt")) << broken;
    }
    ReplaceFile(level, whole);
    ReplaceFile(data.folder / "new/levels/.1.txt.swp", "of an editor");
    EXPECT_EQ(Refusal(), "");
}

TEST_F(PublishTest, WhatTheGameWouldMisreadOrIgnoreIsRefusedByName) {
    const auto change = [](const std::string& document, const char* from, const char* to) {
        const std::string text = ReadFile(Content::Root() / "configs" / document).value();
        EXPECT_NE(text.find(from), text.npos);
        return boost::replace_first_copy(text, from, to);
    };
    const std::string general = "MISCELLANEOUS_CONFIG.json", packs = "BOOSTERS_CONFIG.json",
                      sale = "STREET_SALE_CONFIG.json", quests = "QUEST_CONFIG.json", texts = "LANGUAGES_CONFIG.json";
    const auto say = [](const char* language, const char* id, const char* text) {
        return fmt::format(R"({{"languages":[{{"language":"{}","keys":[{{"text_id":"{}","text_val":"{}"}}]}}]}})",
                           language, id, text);
    };
    const struct {
        std::string file, text, refusal;
    } cases[] = {
        {general, change(general, "\"MaxLivesCost\": ", "\"MaxLivesCost\": \"many\", \"Was\": "), "MaxLivesCost"},
        {general, R"({"MaxLivesCost": 800})", "MaxLevels"},
        {general, "null", "an object is due"},
        {general, change(general, "\"MaxLivesCost\": 900", "\"MaxLivesCost\": null"), "MaxLivesCost: null"},
        {general, change(general, "\"MaxLivesCost\": 900", "\"MaxLivesCost\": -500"), "MaxLivesCost is -500"},
        {general, change(general, "\"MaxLevels\": 80", "\"MaxLevels\": 81"), "80 in APFTUE_SCRIPT_CONFIG"},
        {packs, change(packs, "\"Cost\"", "\"Cots\""), "BoosterList.0.Cots"},
        {sale, "{\"Sale\": 1}", "Sale"},
        {sale, change(sale, "Friday", "Fryday"), "Fryday"},
        {sale, change(sale, "\"CoolDownDuration\": 86400", "\"CoolDownDuration\": 24"), "in seconds"},
        {quests, change(quests, "Wednesday", "Sunday"), "never comes"},
        {texts, say("Englisch", "strPlay", "Go"), "Englisch"},
        {texts, say("German", "strLevelNumber", "Level {1}"), "strLevelNumber"},
        {texts, say("English", "strPlai", "Go"), "strPlai"},
        {"MISCELANEOUS_CONFIG.json", "{}", "no such document"},
        {"season_pass_92d7d21dcedf/icon.png", "", "season_pass_92d7d21dcedf"},
        {"levels.bundle", "", "levels.bundle"},
        {"levels/level1.txt", "", "level1.txt"},
    };
    const std::filesystem::path folder = options.publish;
    for (const auto& [file, text, refusal] : cases) {
        ReplaceFile(folder / file, text);
        EXPECT_THAT(Refusal(), AllOf(HasSubstr(file.substr(0, file.find('/'))), HasSubstr(refusal)));
        std::filesystem::remove_all(folder);
    }
    std::filesystem::copy(Content::Root() / "configs", folder);
    for (const std::string& file : {general, std::string("APFTUE_SCRIPT_CONFIG.json")})
        ReplaceFile(folder / file, change(file, "\"MaxLevels\": 80", "\"MaxLevels\": 81"));
    EXPECT_EQ(Refusal(), "");

    // A text may be new with what shows it.
    ReplaceFile(folder / quests, change(quests, "strQuestFruitTitle", "strQuestPearTitle"));
    ReplaceFile(folder / texts, say("English", "strQuestPearTitle", "Pears"));
    EXPECT_EQ(Refusal(), "");

    // It is judged with what is out there.
    std::filesystem::remove_all(folder);
    ReplaceFile(folder / general, change(general, "\"MaxLevels\": 80", "\"MaxLevels\": 81"));
    EXPECT_EQ(Refusal(), "");
}

TEST_F(PublishTest, ASeasonPassIsTakenAsItWasBuiltAndRefusedByNameOtherwise) {
    const std::filesystem::path folder = options.publish + "/season_pass";
    const std::string texts = "BATLLE_PASS_LANG.json", popup = "BATTLE_PASS_POPUP.xml";
    const struct {
        std::string file, text, refusal;
    } cases[] = {
        {popup, "<object", popup},
        {popup, "<object><Labl/></object>", "Labl"},
        {popup, R"(<object><Image sprite="no_such_picture"/></object>)", "no_such_picture"},
        {popup, R"(<object><Label/><TextBrisklane stringID="strNoSuchText"/></object>)", "strNoSuchText"},
        {"icon_ticket.png", "", "icon_ticket.png"},
        {"icon_ticket.svg", "<svg/>", "bundles/season_pass_"},
        {texts, R"({"strSeasonPass": {"en": "Next Pass"}})", texts},
        {"notes.txt", "", "notes.txt"},
    };
    for (const auto& [file, text, refusal] : cases) {
        std::filesystem::create_directory(options.publish);
        for (const auto& built : std::filesystem::directory_iterator(Content::Root() / "bundles"))
            std::filesystem::copy(built, folder);
        EXPECT_EQ(Refusal(), "");
        ReplaceFile(folder / file, text);
        EXPECT_THAT(Refusal(), AllOf(HasSubstr("season_pass: "), HasSubstr(refusal))) << file;
        std::filesystem::remove_all(folder);
    }
    ReplaceFile(folder / texts, R"({"languages": []})");
    EXPECT_THAT(Refusal(), HasSubstr(popup + " is missing"));
}
