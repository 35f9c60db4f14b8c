/*
 * Offers the configured invitation link through the device's share sheet, as long as the browser
 * layer confirms that link.
 */
#include "social/InviteFriends.h"

#include "game/config/records/MiscellaneousData.h"
#include "game/texts/LanguageManager.h"
#include "sdk/Browser.h"
#include "sdk/ShareSheet.h"
#include "social/teams/TeamManager.h"

namespace brisklane {

bool CanInviteFriends() { return Browser::Instance().Exists(Miscellaneous().InviteFriendsUrl); }

void InviteFriends() {
    const LanguageManager& texts = LanguageManager::Instance();
    const ClanInfo* team = Teams().MyClan();
    // `MyClan` is null for a player without a team, who then gets the message that has no place
    // for a name.
    ShareSheet::Instance().Open(
        {.title = texts.GetTextFromID("strInviteTitle"),
         .text = team ? texts.GetFormattedText("strInviteMsg2", team->ClanName) : texts.GetTextFromID("strInviteMsg1"),
         .link = Miscellaneous().InviteFriendsUrl});
}

}  // namespace brisklane
