/*
 * Lays out the tiers of the street sale in a row and moves the row up when the first one is taken.
 * The panel at index i of salePanels belongs at nodes[i], and only the one at index 0 is open. A
 * panel that has been taken calls DeleteItem, whose routine removes it, shifts the others, adds a
 * new tier at the end and unlocks the new first one. If the sale has ended by then, the popup
 * closes instead.
 */
#include "store/street_sale/StreetSalePopup.h"

#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"
#include "game/sound/SoundBase.h"
#include "meta_shell/TopHudManager.h"
#include "store/street_sale/StreetSaleManager.h"
#include "store/street_sale/StreetSalePanel.h"

namespace brisklane {

DESCRIBE_COMPONENT(StreetSalePopup);

constexpr float moveSeconds = 0.5f;
constexpr float growSeconds = 0.2f;
constexpr float secondsBetween = 0.1f;

void StreetSalePopup::Open() { PopupManager::Open(eGamePopups::STREET_SALE_POPUP); }

void StreetSalePopup::InitData() {
    OnClosing(TopHudManager::ShowAbovePopups());
    for (std::size_t place = 0; place < StreetSales().SaleDataItems().size(); ++place) Add(place);
}

// Stays open while the player is taking a tier.
void StreetSalePopup::CloseAsOutdated() {
    if (salePanels.empty() || !salePanels.front()->IsBeingTaken()) BasePopup::CloseAsOutdated();
}

// Needs an entry in both SaleDataItems and nodes at this place. The list is read anew on each
// call, so a tier added later shows the sale data of that moment.
StreetSalePanel& StreetSalePopup::Add(std::size_t place) {
    const StreetSaleData tier = StreetSales().SaleDataItems()[place];
    const WeakRef<SceneObject> made = streetSalePanelPrefab.Create(itemsParent.Get());
    made->name = "Tier" + std::to_string(tier.Tier);
    made->SetPosition(nodes[place]->Position());
    salePanels.push_back(made->Get<StreetSalePanel>());
    salePanels.back()->UpdatePanel(tier, place == 0);
    return *salePanels.back();
}

void StreetSalePopup::ShowToolTip(const SceneObject& panel, const GenericRewardData& reward) {
    SoundBase::PlayOneShot(&SoundBase::click);
    ShowTooltip(*viewTooltip, panel, reward);
}

void StreetSalePopup::DeleteItem() { StartRoutine(DeleteItemCor()); }

Routine StreetSalePopup::DeleteItemCor() {
    SoundBase::PlayOneShot(&SoundBase::panelDissapear);
    Tween::Scale(salePanels.front()->Object(), {}, moveSeconds);
    co_await Seconds(secondsBetween);
    // Each panel starts 0.1 seconds after the one before it, which makes the row move like a wave.
    // With five tiers the waits add up to 0.5 seconds, as long as the first one takes to shrink.
    for (std::size_t place = 1; place < salePanels.size(); ++place) {
        Tween::Move(salePanels[place]->Object(), nodes[place - 1]->Position(), moveSeconds, {.ease = Ease::OutBack});
        co_await Seconds(secondsBetween);
    }
    salePanels.front()->Object().Destroy();
    salePanels.erase(salePanels.begin());
    // This has to come after the erase. While the taken panel is still in front, its IsBeingTaken
    // makes CloseAsOutdated do nothing.
    if (!StreetSales().IsSaleActive()) {
        CloseAsOutdated();
        co_return;
    }
    SceneObject& last = Add(salePanels.size()).Object();
    last.SetScale(0);
    Tween::Scale(last, {1, 1}, growSeconds);
    // The panel was locked when it was added, so it takes over the id of the running sale only
    // now.
    salePanels.front()->UnlockPanel();
}

}  // namespace brisklane
