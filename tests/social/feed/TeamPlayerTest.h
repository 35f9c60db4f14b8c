/*
 * Gives tests of team features a signed-in player: the constructor loads the identity from the
 * server, sets the unlock levels and completes some introductions before a derived test founds a
 * team.
 */
#pragma once

#include "backend/accounts/QuvoAuthenticationManager.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/MiscellaneousData.h"
#include "social/teams/TeamManager.h"
#include "social/tournament/StarTournamentDataConfig.h"
#include "tests/kit/Edit.h"
#include "tests/kit/RealBackend.h"
#include "tests/meta_shell/HomeTest.h"

namespace brisklane {

// A player at the hub, signed in to the real game server.
class TeamPlayerTest : public HomeTest {
protected:
    TeamPlayerTest() {
        QuvoAuthenticationManager& accounts = AccountLinks();
        accounts.AuthServiceInitialise();
        Finish(accounts.LoadUserIdentity({}));
        // The tests name these levels, but the documents may change them.
        auto& rules = kit::Edit(LoadedGameConfigurations::Instance().miscellaneousConfigs).ClanConfigsData;
        rules.UnlockLevel = rules.ClanChestUnlockLevel = 20;
        kit::Edit(starTournamentConfig).UnlockLevel = 24;
        player.UnforcedFtueEventComplete(eUnforcedFtueEvent::OnPreBoosterIntro);
        player.UnforcedFtueEventComplete(eUnforcedFtueEvent::OnBattlePassIntro1);
        player.UnforcedFtueEventComplete(eUnforcedFtueEvent::OnBattlePassIntro2);
    }

    // Open and with a level limit of 0, so a player who asks to join becomes a member at once.
    void FoundTeam() { EXPECT_TRUE(Finish(teams.CreateTeam("Alpha", "clan_badge_1", "", eClanType::Open, 0))); }

    // Set up before the constructor's body, which already needs the server to sign in.
    kit::RealBackend services;
    TeamManager& teams = Teams();
};

}  // namespace brisklane
