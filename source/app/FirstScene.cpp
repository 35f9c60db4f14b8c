/*
 * Turns a name into something on the screen. The name is first checked against the content, then
 * the player's data is loaded, and only then is the scene, popup or other template created, so
 * that the data is there before it. A scene takes precedence over a template of the same name.
 * "presplash" skips the loading of data and sound here.
 */
#include "app/FirstScene.h"

#include "backend/profile/CloudProfileDataManager.h"
#include "engine/core/Content.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Markup.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/Scenes.h"
#include "game/config/ConfigManager.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/MusicBase.h"
#include "game/sound/SoundBase.h"
#include "game/timers/SecondsTimer.h"
#include "progression/LiveEvents.h"
#include "progression/areas/AreaProgress.h"
#include "progression/power_rush/PowerRushEventManager.h"
#include "social/league/Contests.h"
#include "social/teams/TeamServices.h"
#include "store/ads/AdsManager.h"

namespace brisklane {

namespace {

// The slash is part of the prefix, so cutting off its length leaves the bare name: "popups/A"
// becomes "A".
constexpr std::string_view popupFolder = "popups/";

void LoadPlayerData() {
    SceneObject::Create("CustomDataManager").Add<CustomDataManager>();
    SceneObject::Create("CloudProfileDataManager").Add<CloudProfileDataManager>();
    SceneObject::Create("TeamServices").Add<TeamServices>();
    SceneObject::Create("AreaProgress").Add<AreaProgress>();
    SceneObject::Create("LiveEvents").Add<LiveEvents>();
    SceneObject::Create("Contests").Add<Contests>();
    ConfigManager::Instance().InitConfigManager();
    LocalDataManager::Instance().Init();
    PowerRushEventManager::Init();
    SecondsTimer::Init();
    // The next line calls a method on the instance, so the object must exist by then.
    AdsManager::CreateObject();
    AdsManager::Instance()->StartAds();
}

// Opens a popup without the data that the game would pass to it. Returns false if `name` isn't a popup's template.
bool OpenPopup(const std::string& name) {
    // Returns before anything is created, so the caller can still show the name as an ordinary
    // template.
    if (!name.starts_with(popupFolder)) return false;
    CreateFromTemplate("common/popup_layer");
    PopupManager::Open(PopupNamed(name.substr(popupFolder.size())));
    return true;
}

// Templates with a rectangle belong on a canvas, all others in the world.
void ShowTemplate(const std::string& name) {
    SceneObject& canvas = SceneObject::Create("Canvas");
    canvas.Add<Canvas>();
    SceneObject& hidden = SceneObject::Create("World");
    // Whether the template has a rectangle is only known once it is built. Until then an inactive
    // parent holds it, and it moves to the canvas before that parent is activated. Without a
    // rectangle, it stays in the world.
    hidden.SetActive(false);
    const WeakRef<SceneObject> shown = CreateFromTemplate(name, &hidden);
    if (shown && shown->HasRect()) shown->SetParent(&canvas, false);
    hidden.SetActive(true);
}

[[noreturn]] void ThrowUnknownName(const std::string& name) {
    std::vector<std::string> names;
    // With an error code, a folder that can't be opened yields no files instead of an exception
    // that would replace the one below.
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

void OpenFirstScene(const std::string& name) {
    const bool isScene = Content::Exists("scenes/" + name + ".xml");
    // Comes before any loading, so a misspelt name leaves no objects behind.
    if (!isScene && !HasTemplate(name)) ThrowUnknownName(name);
    const bool isWholeGame = name == "presplash";
    if (!isWholeGame) LoadPlayerData();
    if (isScene)
        Scenes::ReplaceAll(name);
    else if (!OpenPopup(name))
        ShowTemplate(name);
    if (isWholeGame) return;
    SoundBase::Init();
    MusicBase::Init();
}

}  // namespace brisklane
