/*
 * Exercises stored preferences and content lookup against real files in the fixture's data folder.
 * The preference tests put values or broken text into preferences.json, then call Reload, which
 * drops what is in memory and reads the file again, so that the getters show what was really
 * stored. The last test reads content by name below a chosen root.
 */
#include <fstream>

#include "engine/core/Content.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/data/SavedFiles.h"
#include "engine/scene/World.h"
#include "tests/kit/UnreadableFile.h"
#include "tests/kit/WorldTest.h"

using namespace engine;

using PreferencesTest = kit::WorldTest;

TEST_F(PreferencesTest, OnlySavedValuesAreKept) {
    Preferences::SetInt("Level", -5);
    Preferences::SetFloat("Sound", 1.0f);
    Preferences::SetFloat("Music", 0.1f);
    // The format pads with 'a' up to a width of 10001, so the value is 10000 letters and one line
    // break. Key and value both need escaping in the file.
    Preferences::SetText("Offer/é \"x\"", fmt::format("{:a>10001}", '\n'));
    // Pausing has to save, as Save is not called here. The 6 set afterwards is lost by the reload.
    World::SendPaused(true);
    Preferences::SetInt("Level", 6);
    Preferences::Reload();

    EXPECT_EQ(Preferences::GetInt("Level"), -5);
    EXPECT_EQ(Preferences::GetFloat("Sound"), 1.0f);
    EXPECT_EQ(Preferences::GetFloat("Music"), 0.1f);
    EXPECT_EQ(Preferences::GetText("Offer/é \"x\"").size(), 10'001u);

    // A stored float is not converted: asking for an integer gives the default, as if the key were
    // missing.
    EXPECT_EQ(Preferences::GetInt("Sound", 7), 7) << "another type";
    EXPECT_EQ(Preferences::GetText("Unknown", "none"), "none");
    EXPECT_FALSE(Preferences::Has("Unknown"));
    Preferences::Delete("Level");
    EXPECT_FALSE(Preferences::Has("Level"));
    Preferences::DeleteAll();
    // Quitting has to save too, or the reload would bring back the values stored at the pause.
    World::SendQuit();
    Preferences::Reload();
    EXPECT_TRUE(Preferences::All().empty());
}

TEST_F(PreferencesTest, DamagedFileIsSetAside) {
    std::ofstream(data.folder / "preferences.json") << "{\"Level\": 5, ";
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetInt("Level", 1), 1);
    EXPECT_TRUE(log.Has("preferences.json is damaged and was set aside as preferences.json.bad"));
    // Saving new values must leave the copy that was set aside as it is.
    Preferences::SetInt("Level", 2);
    Preferences::Save();
    EXPECT_EQ(ReadFile(data.folder / "preferences.json.bad"), "{\"Level\": 5, ");
}

TEST_F(PreferencesTest, PowerCutDuringASaveRestoresTheEarlierSave) {
    const std::filesystem::path file = data.folder / "preferences.json",
                                before = data.folder / "preferences.json.before";
    // The newer file is empty or cut off in the middle, while the earlier one is complete.
    for (const char* left : {"", "{\"Level\": 6, "}) {
        std::ofstream(file) << left;
        std::ofstream(before) << "{\"Level\": 5}";
        Preferences::Reload();
        EXPECT_EQ(Preferences::GetInt("Level"), 5) << left;
    }
    EXPECT_EQ(log.Errors(), std::vector<std::string>());
    // If nothing is damaged, the newer file counts.
    std::ofstream(before) << "{\"Level\": 4}";
    // The recovery has left 5 in the main file, so this reload must prefer it to the 4 in the
    // earlier copy and remove that copy.
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetInt("Level"), 5);
    EXPECT_FALSE(std::filesystem::exists(before));

    for (int level = 6; level < 20; ++level) {
        Preferences::SetInt("Level", level);
        Preferences::Save();
        EXPECT_EQ(ReadFile(file), fmt::format("{{\n  \"Level\": {}\n}}", level))
            << "a killed process would lose this value";
    }
    EXPECT_TRUE(SavedFiles::Instance().FlushToDisk(file));
    EXPECT_FALSE(std::filesystem::exists(before));
}

TEST_F(PreferencesTest, UnreadableFileIsNotOverwritten) {
    Preferences::SetInt("Level", 5);
    Preferences::Save();
    {
        const kit::UnreadableFile unreadable(data.folder / "preferences.json");
        Preferences::Reload();
        EXPECT_EQ(Preferences::GetInt("Level", 1), 1);
        EXPECT_FALSE(SavedFiles::Instance().AreAllRead());
        // The stored values are unknown at this point, so writing the 2 would destroy them.
        Preferences::SetInt("Level", 2);
        Preferences::Save();
        EXPECT_TRUE(unreadable.IsUntouched());
    }
    // The file is readable again, but memory still holds values that were not based on it. This
    // save must not write them either.
    Preferences::Save();
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetInt("Level"), 5);
    EXPECT_TRUE(SavedFiles::Instance().AreAllRead());
}

TEST_F(PreferencesTest, ContentIsFoundWithoutExtensionButNotOutsideItsFolder) {
    std::filesystem::create_directories(data.folder / "content/levels");
    std::ofstream(data.folder / "content/levels/1.txt") << "level";
    std::ofstream(data.folder / "outside.txt") << "secret";
    Content::SetRoot(data.folder / "content");
    EXPECT_EQ(Content::Text("levels/1"), "level");
    EXPECT_FALSE(Content::Read("levels")) << "a folder is not a file";
    // Written without its extension, because the lookup adds one. Otherwise the path would fail
    // merely for being misspelt.
    const std::string absolute = (data.folder / "outside").string();
    for (const std::string& path :
         {std::string("levels/2"), std::string("levels"), std::string(), absolute, std::string("../outside"),
          std::string("levels/../../outside"), std::string("levels\\..\\..\\outside")})
        EXPECT_FALSE(Content::Text(path)) << path;
}
