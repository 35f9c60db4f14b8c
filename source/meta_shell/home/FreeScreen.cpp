#include "meta_shell/home/FreeScreen.h"

#include "game/neighbours/StoryTalk.h"
#include "game/popups/PopupManager.h"

namespace brisklane {

using namespace engine;

namespace {

constexpr double secondsBetweenLooks = 0.5;

}  // namespace

void WhenScreenIsFree(Component& owner, std::function<void()> free) {
    owner.CallLater(secondsBetweenLooks, [owner = Ref(&owner), free = std::move(free)] {
        if (StoryTalk::Get().IsRunning() || (PopupManager::Instance() && PopupManager::Instance()->CountAll() > 0))
            WhenScreenIsFree(*owner, free);
        else
            free();
    });
}

}  // namespace brisklane
