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
    Teams().SearchTeam("", [self = WeakRef(this)](std::optional<std::vector<ClanInfo>> teams) {
        if (!self) return;
        self->isLoading = false;
        self->hasTeams = teams.has_value();
        self->statusTxt->SetStringId("strNoLBMsg");
        self->statusTxt->Object().SetActive(!teams);
        if (teams) ShowRows<ClanListItemPanel>(*self->listContents, self->clanListItemPanelPrefab, std::move(*teams));
    });
}

void ClanListPanel::RefreshDelegate() {
    hasTeams = false;
    listContents->SetCount(0);
    UpdatePanel();
}

}  // namespace brisklane
