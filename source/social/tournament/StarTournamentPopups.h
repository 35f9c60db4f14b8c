#pragma once

#include "social/tournament/StandingsPopup.h"

namespace brisklane {

struct StarTournamentData;

// Invites players who haven't won a star in the running tournament yet.
class StarTournamentIntroPopup : public BasePopup {
public:
    static void Open();
    void PlayDelegate();
};
BOOST_DESCRIBE_STRUCT(StarTournamentIntroPopup, (BasePopup), (PlayDelegate))

class StarTournamentPopup : public StandingsPopup {
public:
    static void Open();

    void InitData() override;

private:
    Routine Load();
    void Show(const StarTournamentData& tournament, bool isRunning);
    void Finish(const GenericRewardData* prize, int rank, std::function<void(bool ended)> answered) override;
};
BOOST_DESCRIBE_STRUCT(StarTournamentPopup, (StandingsPopup), ())

}  // namespace brisklane
