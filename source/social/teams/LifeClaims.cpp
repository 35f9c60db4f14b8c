/*
 * Keeps gifts of lives whose claim has had no reply yet, as JSON in one saved string. Begin
 * records a gift before its request goes out, Settle removes it after a reply, and With merges the
 * rest into the backend's list.
 */
#include "social/teams/LifeClaims.h"

#include <algorithm>

#include "engine/core/Json.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/SavedRecord.h"

namespace brisklane {
namespace {

auto Is(const std::string& giver, const DateTime& gifted) {
    // The giver alone isn't enough, since one member can give several lives. The lambda holds
    // references, so both arguments must outlive it.
    return [&giver, &gifted](const GiftedLivesData& gift) { return gift.id == giver && gift.gifted.at == gifted.at; };
}

}  // namespace

void LifeClaims::Begin(const GiftedLivesData& gift) {
    std::vector<GiftedLivesData> gifts = Read();
    // Repeating a claim that got no reply must not record the gift twice.
    if (std::ranges::any_of(gifts, Is(gift.id, gift.gifted))) return;
    gifts.push_back(gift);
    const SaveTransaction now;  // save before sending the request
    unsettled = ToJson(gifts);
}

void LifeClaims::Settle(const std::string& giver, const DateTime& gifted) {
    std::vector<GiftedLivesData> gifts = Read();
    if (std::erase_if(gifts, Is(giver, gifted))) unsettled = gifts.empty() ? std::string() : ToJson(gifts);
}

std::vector<GiftedLivesData> LifeClaims::With(std::vector<GiftedLivesData> gifts) const {
    for (GiftedLivesData& gift : Read())
        if (std::ranges::none_of(gifts, Is(gift.id, gift.gifted))) gifts.push_back(std::move(gift));
    return gifts;
}

std::vector<GiftedLivesData> LifeClaims::Read() const {
    return ReadSavedRecord<std::vector<GiftedLivesData>>(key, unsettled).value_or(std::vector<GiftedLivesData>());
}

}  // namespace brisklane
