#pragma once

#include <vector>

#include "backend/wire/TeamRecords.h"
#include "game/profile/Saved.h"

namespace brisklane {

// Lives of team mates that the player has claimed without hearing the outcome. The backend may count them as taken
// already, so they stay among the gifts until it has answered another claim.
class LifeClaims {
public:
    void Begin(const GiftedLivesData& gift);
    void Settle(const std::string& giver, const engine::DateTime& gifted);
    // The gifts that the backend tells of, and those whose claims are unsettled.
    std::vector<GiftedLivesData> With(std::vector<GiftedLivesData> gifts) const;

private:
    std::vector<GiftedLivesData> Read() const;

    Saved<std::string> unsettled{"UnsettledLifeClaims"};
};

}  // namespace brisklane
