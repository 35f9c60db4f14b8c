/*
 * Tests how the game settles on a language, finds and formats its texts, and merges published
 * texts into the installed ones. The language depends on the UserLanguage preference and on
 * Device::Facts(), which tests change and the fixture restores. Most tests fill a LanguageManager
 * of their own with small tables. NumberText and the labels read the shared instance, so their
 * tests have to set that one up.
 */
#include "engine/core/Exception.h"
#include "engine/data/Preferences.h"
#include "engine/device/Device.h"
#include "engine/draw/Label.h"
#include "game/texts/LanguageManager.h"
#include "game/texts/NumberText.h"
#include "game/texts/TextBrisklane.h"
#include "tests/kit/WorldTest.h"

namespace brisklane {
namespace {

using namespace engine;

// A language's name, followed by pairs of ID and text. Published texts further down add a third
// value, the text that they replace.
const LangTextData english{"English", {{"strHello", "Hello"}, {"strLevel", "Level {0}"}}};
const LangTextData french{"French", {{"strHello", "Bonjour"}, {"strLevel", "Niveau {0}"}}};
const LangTextData german{"German", {{"strHello", "Hallo"}, {"strLevel", "Level {0}"}}};

class LanguageManagerTest : public kit::WorldTest {
protected:
    ~LanguageManagerTest() override { Device::Facts() = device; }

    TextBrisklane& MakeLabel(std::string id) {
        SceneObject& object = SceneObject::Create("label");
        // TextBrisklane shows its text through the Label of the same object, so that one is added
        // first.
        object.Add<Label>();
        auto& label = object.Add<TextBrisklane>();
        label.SetStringId(std::move(id));
        return label;
    }

    // Copied before the test changes anything. The facts are global, so the destructor has to put
    // them back for the next test.
    const DeviceFacts device = Device::Facts();
    LanguageManager texts;
};

TEST_F(LanguageManagerTest, LanguageFollowsThePlayerThenTheDeviceThenEnglish) {
    // The player's choice wins if it is installed. An empty or "Unknown" choice leaves the
    // decision to the device. Any other choice that isn't installed gives English, even where the
    // device's language is available, as with Italian and French.
    struct {
        const char *chosen, *spoken, *settled;
    } cases[] = {{"", "French", "French"},
                 {"", "Dutch", "English"},
                 {"German", "French", "German"},
                 {"Italian", "French", "English"},
                 {"Unknown", "German", "German"}};
    for (const auto& [chosen, spoken, settled] : cases) {
        // SetLangData stores the settled language, which the next case would otherwise take for
        // the player's choice.
        Preferences::Delete("UserLanguage");
        if (*chosen) Preferences::SetText("UserLanguage", chosen);
        Device::Facts().Language = spoken;
        texts.SetLangData({{english, french, german}});
        EXPECT_EQ(texts.CurrentLanguage(), settled);
        EXPECT_EQ(Preferences::GetText("UserLanguage"), settled);
    }
}

TEST_F(LanguageManagerTest, OverrideKeepsTheChoiceUntilThePlayerChangesIt) {
    Preferences::SetText("UserLanguage", "French");
    texts.OverrideLanguage("German");
    texts.SetLangData({{english, french, german}});
    EXPECT_EQ(texts.CurrentLanguage(), "German");
    // The override decides what is shown, but it isn't stored as the player's choice.
    EXPECT_EQ(Preferences::GetText("UserLanguage"), "French");

    // A change by the player ends the override, so the reload after it no longer returns to
    // German.
    texts.ChangeLanguage("English");
    texts.SetLangData({{english, french, german}});
    EXPECT_EQ(texts.CurrentLanguage(), "English");
    EXPECT_EQ(Preferences::GetText("UserLanguage"), "English");
}

TEST_F(LanguageManagerTest, UnknownLanguageHasTheCodeOfEnglish) {
    Device::Facts().Language = "Dutch";
    texts.SetLangData({{english, {"Dutch", {}}}});
    EXPECT_EQ(texts.CurrentLanguage(), "Dutch");
    EXPECT_EQ(texts.CurrentLanguageShortCode(), "en");
    // German has no texts here, but the short code follows the name of the current language.
    texts.ChangeLanguage("German");
    EXPECT_EQ(texts.CurrentLanguageShortCode(), "de");
}

TEST_F(LanguageManagerTest, MissingTextReturnsItsId) {
    // No texts are set yet, so even this ID comes back unchanged.
    EXPECT_EQ(texts.GetTextFromID("strHello"), "strHello");
    EXPECT_TRUE(log.Has("Text ID strHello Not Available"));
    texts.SetLangData({{english}});
    EXPECT_EQ(texts.GetTextFromID("strMissing"), "strMissing");
    EXPECT_EQ(texts.GetFormattedText("strLevel", 12), "Level 12");

    texts.ChangeLanguage("Dutch");
    EXPECT_TRUE(log.Has("Translation Data for language: Dutch isn't available."));
    // A language without texts leaves the English ones in use.
    EXPECT_EQ(texts.GetTextFromID("strHello"), "Hello");
}

TEST_F(LanguageManagerTest, PluralsMatchTheirNumber) {
    texts.SetLangData({{{"English",
                         {{"two", "{0} {0:apple falls|apples fall}, {1}"},
                          {"three", "{0} {0:point|point|points}"},
                          {"four", "{0:a|b|c|d}"}}}}});
    // With two forms, the first is for exactly 1 and the second for everything else, including 0
    // and 21.
    EXPECT_EQ(texts.GetFormattedText("two", 0, 7), "0 apples fall, 7");
    EXPECT_EQ(texts.GetFormattedText("two", 1, 7), "1 apple falls, 7");
    EXPECT_EQ(texts.GetFormattedText("two", 21, 7), "21 apples fall, 7");
    // With three forms, 0 has one of its own, followed by those for 1 and for more.
    EXPECT_EQ(texts.GetFormattedText("three", 0), "0 point");
    EXPECT_EQ(texts.GetFormattedText("three", 1), "1 point");
    EXPECT_EQ(texts.GetFormattedText("three", 2), "2 points");
    // Four forms are accepted when the texts are set, and fail only when the text is formatted.
    EXPECT_THROW(texts.GetFormattedText("four", 1), FormatException);
}

TEST_F(LanguageManagerTest, NumbersUseTheSeparatorsOfTheLanguage) {
    // Spanish separates six digits but not four, French uses a thin space, and Dutch, which has no
    // style of its own here, looks like English.
    const struct {
        const char *language, *four, *six;
    } cases[] = {{"English", "4,500", "150,000"},
                 {"French", "4\u2009500", "150\u2009000"},
                 {"German", "4.500", "150.000"},
                 {"Spanish", "4500", "150.000"},
                 {"Dutch", "4,500", "150,000"}};
    LanguageManager& shared = LanguageManager::Instance();
    for (const auto& [language, four, six] : cases) {
        // The table can stay empty, because the separators depend only on the language's name.
        shared.SetLangData({{{language, {}}}});
        shared.ChangeLanguage(language);
        EXPECT_EQ(NumberText(999), "999") << language;
        EXPECT_EQ(NumberText(4500), four) << language;
        EXPECT_EQ(NumberText(150'000), six) << language;
    }
    // The last case has left Dutch as the language, hence the commas.
    EXPECT_EQ(NumberText(-123), "-123");
    // 0.25 is exact in binary and lies halfway between 0.2 and 0.3; the tie goes to the even
    // digit.
    EXPECT_EQ(NumberText(-1'234'567.25, 1), "-1,234,567.2");
}

TEST_F(LanguageManagerTest, TextsWithARepeatedIdAreRejected) {
    texts.SetLangData({{english}});
    EXPECT_THROW(texts.SetLangData({{{"English", {{"a", "1"}, {"a", "2"}}}}}), ArgumentException);
    // The rejected call must leave the earlier texts as they were.
    EXPECT_EQ(texts.GetTextFromID("strHello"), "Hello");
}

TEST_F(LanguageManagerTest, AppendedTextsOnlyChangeInstalledLanguages) {
    texts.SetLangData({{english}});
    texts.AppendLangData({{{"English", {{"strHello", "Hi"}, {"strNew", "New"}}}, french}});
    EXPECT_EQ(texts.GetTextFromID("strHello"), "Hi");
    EXPECT_EQ(texts.GetTextFromID("strNew"), "New");
    EXPECT_EQ(texts.GetTextFromID("strLevel"), "Level {0}");
    // French wasn't installed, so appending its texts doesn't add it.
    EXPECT_EQ(texts.LanguageData()->languages.size(), 1u);
}

// Texts are published for the release that contains them. Older and newer ones may have another text, or none.
TEST_F(LanguageManagerTest, PublishedTextsReplaceOnlyTheTextTheyWerePublishedFor) {
    texts.SetLangData({{english}});
    // The third value must equal the installed text. "Hello" does, so "Hi" replaces it. "Round
    // {0}" differs from "Level {0}", which therefore stays. strPearWeek isn't installed at all and
    // is simply added.
    texts.AppendLangData({{{"English",
                            {{"strHello", "Hi", "Hello"},
                             {"strLevel", "Stage {0}", "Round {0}"},
                             {"strPearWeek", "Pears for all", "Pear Week"}}}}});
    EXPECT_EQ(texts.GetTextFromID("strHello"), "Hi");
    EXPECT_EQ(texts.GetTextFromID("strLevel"), "Level {0}");
    EXPECT_EQ(texts.GetTextFromID("strPearWeek"), "Pears for all");

    // A later release contains "Hi", and has published another text for it.
    texts.SetLangData({{english}});
    // Both entries are compared with the installed "Hello". If the second saw the result of the
    // first, the text would end up as "Hey". Unlike SetLangData, this call accepts a repeated ID.
    texts.AppendLangData({{{"English", {{"strHello", "Hi", "Hello"}, {"strHello", "Hey", "Hi"}}}}});
    EXPECT_EQ(texts.GetTextFromID("strHello"), "Hi");
}

TEST_F(LanguageManagerTest, LabelsFollowTheLanguageUnlessFormatted) {
    LanguageManager& shared = LanguageManager::Instance();
    shared.SetLangData({{english, french}});
    shared.ChangeLanguage("English");
    TextBrisklane& plain = MakeLabel("strHello");
    TextBrisklane& formatted = MakeLabel("strLevel");
    EXPECT_EQ(formatted.TextObj().text, "") << "the placeholder must stay hidden";
    formatted.LoadFormattedString(7);
    EXPECT_EQ(plain.TextObj().text, "Hello");

    shared.ChangeLanguage("French");
    EXPECT_EQ(plain.TextObj().text, "Bonjour");
    // The label keeps its finished text, since French would read "Niveau 7".
    EXPECT_EQ(formatted.TextObj().text, "Level 7");
    // A new ID makes it an ordinary label again, which shows the current language at once.
    formatted.SetStringId("strHello");
    EXPECT_EQ(formatted.TextObj().text, "Bonjour");
}

}  // namespace
}  // namespace brisklane
