#include "app/FirstScene.h"

#include "backend/profile/CloudProfileDataManager.h"
#include "engine/core/Content.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Markup.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/Scenes.h"
#include "game/config/ConfigManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/MusicBase.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"
#include "game/timers/SecondsTimer.h"

namespace brisklane {

using namespace engine;

namespace {

void BringThePlayer() {
    LanguageManager::Instance().LoadBuiltInTexts();
    SceneObject::Create("CustomDataManager").Add<CustomDataManager>();
    SceneObject::Create("CloudProfileDataManager").Add<CloudProfileDataManager>();
    ConfigManager::Instance().InitConfigManager();
    LocalDataManager::Instance().Init();
    SoundBase::Init();
    MusicBase::Init();
    SecondsTimer::Init();
}

// What has a rectangle belongs on a canvas, anything else into the world.
void ShowTemplate(const std::string& name) {
    SceneObject& canvas = SceneObject::Create("Canvas");
    canvas.Add<Canvas>();
    SceneObject& hidden = SceneObject::Create("World");
    hidden.SetActive(false);
    const Ref<SceneObject> shown = CreateFromTemplate(name, &hidden);
    if (shown && shown->HasRect()) shown->SetParent(&canvas, false);
    hidden.SetActive(true);
}

[[noreturn]] void RefuseName(const std::string& name) {
    std::vector<std::string> names;
    std::error_code missing;
    for (const char* folder : {"scenes", "templates"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(Content::Root() / folder, missing))
            if (file.path().extension() == ".xml")
                names.push_back(std::filesystem::relative(file.path(), Content::Root() / folder)
                                    .replace_extension()
                                    .generic_string());
    throw Exception("There is no scene or template \"" + name + "\"; " + Suggest(name, {names.begin(), names.end()}));
}

}  // namespace

void BeginWith(const std::string& name) {
    const bool isScene = Content::Exists("scenes/" + name + ".xml");
    if (!isScene && !HasTemplate(name)) RefuseName(name);
    if (name != "presplash") BringThePlayer();
    if (isScene)
        Scenes::LoadAlone(name);
    else
        ShowTemplate(name);
}

}  // namespace brisklane
