#pragma once

#include <boost/describe/class.hpp>

#include "engine/ui/RecyclingList.h"

namespace brisklane {

using namespace engine;

class TextBrisklane;

// Teams that the backend suggests. They stay until the player wants others.
class ClanListPanel : public Component {
public:
    void UpdatePanel();
    void RefreshDelegate();

    Ref<RecyclingList> listContents;
    Template clanListItemPanelPrefab;
    Ref<TextBrisklane> statusTxt;

    void Enabled() override { UpdatePanel(); }

private:
    bool hasTeams = false;
    bool isAsking = false;
};
BOOST_DESCRIBE_STRUCT(ClanListPanel, (Component),
                      (listContents, clanListItemPanelPrefab, statusTxt, UpdatePanel, RefreshDelegate))

}  // namespace brisklane
