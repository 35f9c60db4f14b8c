/*
 * Looks at the screen twice a second and calls back the first time that nothing occupies it.
 */
#include "meta_shell/home/FreeScreen.h"

#include "game/neighbours/StoryTalk.h"
#include "game/popups/PopupManager.h"
#include "level_screens/LoadingScreen.h"
#include "meta_shell/MainUI.h"

namespace brisklane {

using namespace engine;

namespace {

constexpr double secondsBetweenLooks = 0.5;

// A manager that doesn't exist can't occupy the screen, so it counts as free.
bool IsScreenFree() {
    const auto popups = PopupManager::Instance();
    const auto curtain = LoadingScreen::Instance();
    const auto home = MainUI::Instance();
    return !StoryTalk::Get().IsRunning() && (!popups || popups->CountAll() == 0) &&
           (!curtain || !curtain->IsChanging()) && (!home || !home->IsFadeLayerActive());
}

}  // namespace

// The first look comes after half a second, so the callback never runs within this call, even if
// the screen is free already. Each failed look plans the next one through the owner, and a
// successful look ends the chain.
void WhenScreenIsFree(Component& owner, std::function<void()> free) {
    owner.CallLater(secondsBetweenLooks, [owner = Ref(&owner), free = std::move(free)] {
        if (IsScreenFree())
            free();
        else
            WhenScreenIsFree(*owner, free);
    });
}

}  // namespace brisklane
