/*
 * Debug popup that switches the level set and opens plain mails to one or all recipients. The
 * choice lives in the preferences, and the label is refreshed from `LocalDataManager` after each
 * toggle call.
 */
#include "social/accounts/DeveloperTools.h"

#include "engine/data/Preferences.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Toggle.h"
#include "foundation/build/DebugBuild.h"
#include "game/popups/PopupManager.h"
#include "game/profile/LocalDataManager.h"
#include "social/accounts/SupportMail.h"

namespace brisklane {

DESCRIBE_COMPONENT(DeveloperTools);

namespace {

constexpr const char* setKey = "LevelSet";

}  // namespace

void DeveloperTools::Open(PopupOptions options) { PopupManager::Open(PopupNamed("DEVELOPER_TOOLS"), {}, options); }

void DeveloperTools::Wake() {
    if (!IsDebugBuild()) Object().Destroy();
}

void DeveloperTools::Start() {
    (Preferences::GetInt(setKey) == 0 ? setA : setB)->SetOnSilently(true);
    ShowDirectory();
}

void DeveloperTools::ShowDirectory() {
    levelDirectory->text = LocalDataManager::Instance().GetLevelDirectory().value_or("");
}

void DeveloperTools::UseSet(int set, bool isOn) {
    // Only the toggle that turns on may write. Otherwise `UseSetA(false)` would store 0 just when
    // the engineer picks set B.
    if (isOn) Preferences::SetInt(setKey, set);
    ShowDirectory();
}

void DeveloperTools::sendEMailToSingleRecipient() { WritePlainMail(Recipients::One); }
void DeveloperTools::sendEMailToMultypleRecipient() { WritePlainMail(Recipients::All); }

}  // namespace brisklane
