/*
 * Declares the popup for editing a team, which keeps no copy of it: the widgets hold the edited
 * values until they are saved.
 */
#pragma once

#include "game/popups/BasePopup.h"
#include "social/teams/ClanInfo.h"

namespace brisklane {

class TeamTerms;

class EditClanInfoPopup : public BasePopup {
public:
    static void Open(const ClanInfo& team);
    void InitData() override;
    // Closes the popup even if saving fails later.
    void SaveBtnDelegate();

    WeakRef<Image> clanBadge;
    WeakRef<Label> clanNameTxt;
    WeakRef<InputField> clanDescInputField;
    WeakRef<TeamTerms> terms;
};
BOOST_DESCRIBE_STRUCT(EditClanInfoPopup, (BasePopup),
                      (clanBadge, clanNameTxt, clanDescInputField, terms, SaveBtnDelegate))

}  // namespace brisklane
