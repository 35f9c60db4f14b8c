/*
 * Loads suggested teams when the panel is enabled and shows them as rows, or a status text in
 * their place. `hasTeams` and `isLoading` guard `UpdatePanel`, so enabling the panel again neither
 * replaces the list nor starts a second request.
 */
#include "engine/scene/Describe.h"
#include "engine/ui/RecyclingList.h"
#include "game/texts/TextBrisklane.h"
#include "social/teams/TeamManager.h"
#include "social/teams/screen/ClanListItemPanel.h"
#include "social/teams/screen/TeamRows.h"

namespace brisklane {

// A list of teams that the backend suggests. It stays the same until the player refreshes it.
class ClanListPanel : public Component {
public:
    void UpdatePanel();
    void RefreshDelegate();

    WeakRef<RecyclingList> listContents;
    Template clanListItemPanelPrefab;
    WeakRef<TextBrisklane> statusTxt;

    void Enabled() override { UpdatePanel(); }

private:
    // Static and with a weak reference, because the panel may be destroyed before the reply
    // arrives.
    static Task<> Load(WeakRef<ClanListPanel> panel);

    bool hasTeams = false;
    bool isLoading = false;
};
BOOST_DESCRIBE_STRUCT(ClanListPanel, (Component),
                      (listContents, clanListItemPanelPrefab, statusTxt, UpdatePanel, RefreshDelegate))

DESCRIBE_COMPONENT(ClanListPanel);

void ClanListPanel::UpdatePanel() {
    if (hasTeams || isLoading) return;
    isLoading = true;
    statusTxt->SetStringId("strLoading");
    statusTxt->Object().SetActive(true);
    Load(this);
}

Task<> ClanListPanel::Load(WeakRef<ClanListPanel> panel) {
    std::optional<std::vector<ClanInfo>> teams = AWAIT(Teams().SearchTeam(""));
    if (!panel) co_return;
    panel->isLoading = false;
    // An empty list counts as an answer, too. Only a missing reply leaves this false, so that the
    // next `UpdatePanel` tries again.
    panel->hasTeams = teams.has_value();
    panel->statusTxt->SetStringId("strNoLBMsg");
    panel->statusTxt->Object().SetActive(!teams);
    if (teams) ShowRows<ClanListItemPanel>(*panel->listContents, panel->clanListItemPanelPrefab, std::move(*teams));
}

void ClanListPanel::RefreshDelegate() {
    // During a request, `UpdatePanel` returns early because of `isLoading`, and the reply under
    // way fills the emptied list.
    hasTeams = false;
    listContents->SetCount(0);
    UpdatePanel();
}

}  // namespace brisklane
