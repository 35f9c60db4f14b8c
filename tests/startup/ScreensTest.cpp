#include <filesystem>

#include "engine/core/Content.h"
#include "engine/core/Json.h"
#include "engine/core/Records.h"
#include "engine/data/Resources.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Touch.h"
#include "game/texts/LanguageManager.h"
#include "tests/kit/InterfaceTest.h"

namespace brisklane {

using namespace engine;

namespace {

// The names of all files below a folder of the content, without the extension.
std::vector<std::string> NamesBelow(const std::string& folder) {
    std::vector<std::string> names;
    const std::filesystem::path root = Content::Root() / folder;
    for (const auto& file : std::filesystem::recursive_directory_iterator(root))
        if (file.path().extension() == ".xml")
            names.push_back(std::filesystem::relative(file.path(), root).replace_extension().generic_string());
    return names;
}

class ScreensTest : public kit::InterfaceTest {
protected:
    ScreensTest() {
        LanguageManager::Instance().SetLangData(
            FromJson<LanguagesData>(Resources::Text("configs/LANGUAGES_CONFIG").value()));
    }
    ~ScreensTest() override { SetLogEnabled(true); }

    bool Sees(std::string_view text) const {
        for (const Sight& sight : LookAtInterface())
            if (sight.text == text) return true;
        return false;
    }
};

TEST_F(ScreensTest, EverySceneAndTemplateIsSound) {
    for (const std::string& name : NamesBelow("scenes")) {
        Scenes::LoadAlone(name);
        RunFrames(3);
        EXPECT_EQ(log.Errors(), std::vector<std::string>()) << "scene " << name;
    }
    SceneObject& canvas = Build("<object><Canvas/></object>");
    for (const std::string& name : NamesBelow("templates")) {
        const Ref<SceneObject> made = CreateFromTemplate(name, &canvas);
        EXPECT_TRUE(made) << name;
        if (made) made->Destroy();
        RunFrame();
        EXPECT_EQ(log.Errors(), std::vector<std::string>()) << "template " << name;
    }
}

TEST_F(ScreensTest, TheGameStartsAgainInTheSameProcess) {
    Scenes::LoadAlone("presplash");
    for (int start = 0; start < 2; ++start) {
        RunFrames(5);
        EXPECT_TRUE(Scenes::IsLoaded("splashbase"));
        Run(4);
        EXPECT_TRUE(Sees("Play"));
        for (const char* gone : {"presplash", "splashbase", "splash"}) EXPECT_FALSE(Scenes::IsLoaded(gone)) << gone;
        Scenes::LoadAlone("splash");
    }
    EXPECT_FALSE(log.Has("can't move"));
    EXPECT_EQ(log.Errors(), std::vector<std::string>());
}

}  // namespace
}  // namespace brisklane
