/*
 * Lists the gem packs of `InitScript` in a popup and adds a chosen pack or the gift to the
 * player's gems. Both ways go through `Give`, which hides the shop and passes the amount on to the
 * `Reward` popup.
 */
#include "playtest/GemsShop.h"

#include <fmt/core.h>

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "game/texts/NumberText.h"
#include "playtest/InitScript.h"

namespace brisklane {

DESCRIBE_COMPONENT(GemsShop);
DESCRIBE_COMPONENT(Reward);

void GemsShop::Open() { Scenes::FindFirst<GemsShop>(true)->Object().SetActive(true); }

void GemsShop::Enabled() {
    IngameBasePopup::Enabled();
    const InitScript& player = *InitScript::Instance();
    for (std::size_t place = 0; place < offers.size(); ++place) {
        // Offers without a pack are hidden and skipped. With 2 packs and 4 offers, places 2 and 3
        // disappear, and `gemsProducts` isn't read past its end.
        offers[place]->SetActive(place < player.gemsProducts.size());
        if (!offers[place]->IsActive()) continue;
        const GemProduct& pack = player.gemsProducts[place];
        offers[place]->Need("Count").Need<Label>().text = NumberText(pack.count);
        offers[place]->Need("Price").Need<Label>().text = fmt::format("${:.2f}", pack.price);
    }
    gift->text = fmt::format("+{}", player.rewardedGems);
}

void GemsShop::Buy(int place) { Give(InitScript::Instance()->gemsProducts.at(place).count); }
void GemsShop::TakeGift() { Give(InitScript::Instance()->rewardedGems); }

void GemsShop::Give(int gems) {
    InitScript::Instance()->AddGems(gems);
    HidePopup([gems] { Reward::Open(gems); });
}

void Reward::Open(int gems) {
    Reward& window = *Scenes::FindFirst<Reward>(true);
    window.count->text = fmt::format("+{}", gems);
    // Shown last, so that the window appears with the new amount.
    window.Object().SetActive(true);
}

}  // namespace brisklane
