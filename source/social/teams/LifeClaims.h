#pragma once

#include <vector>

#include "backend/wire/TeamRecords.h"
#include "game/profile/Saved.h"

namespace brisklane {

// Lives from team members that the player has claimed without getting a reply. They stay among the player's gifts until
// a repeated claim gets a reply, because the backend may have stopped listing them.
class LifeClaims {
public:
    void Begin(const GiftedLivesData& gift);
    void Settle(const std::string& giver, const engine::DateTime& gifted);
    // Returns the backend's gifts and those whose claims are unsettled.
    std::vector<GiftedLivesData> With(std::vector<GiftedLivesData> gifts) const;

private:
    std::vector<GiftedLivesData> Read() const;

    static constexpr const char* key = "UnsettledLifeClaims";
    Saved<std::string> unsettled{key};
};

}  // namespace brisklane
