/*
 * Offers one button per badge and passes the name of the pressed one to the callback that was
 * given to `Open`.
 */
#include "social/teams/popups/SelectClanBadgePopup.h"

#include "engine/draw/Image.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/popups/PopupManager.h"
#include "social/teams/TeamDisplay.h"

namespace brisklane {

DESCRIBE_COMPONENT(SelectClanBadgePopup);

void SelectClanBadgePopup::Open(Chosen chosen) {
    PopupManager::Open(eGamePopups::SELECT_CLAN_BADGE_POPUP, {std::move(chosen)});
}

void SelectClanBadgePopup::InitData() {
    // Numbers start at 1 and include `teamBadges`: if that were 3, the choices would be 1, 2 and
    // 3.
    for (int number = 1; number <= teamBadges; ++number) AddBadge(TeamBadgeName(number));
}

void SelectClanBadgePopup::AddBadge(const std::string& name) {
    const WeakRef<SceneObject> choice = badge.Create(badges.Get());
    choice->name = name;
    ShowTeamBadge(choice->Need<Image>(), name);
    choice->Need<Button>().pressed.Add(WeakRef<WeakRefTarget>(this), [this, name] {
        // An empty callback is allowed. The popup then just closes.
        if (const Chosen chosen = Argument<Chosen>()) chosen(name);
        ClosePopup(true);
    });
}

}  // namespace brisklane
