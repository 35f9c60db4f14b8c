/*
 * Shows the street sale's icon only while a sale has tiers for the player, and opens the popup on
 * a tap.
 */
#include "store/street_sale/StreetSaleIcon.h"

#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"
#include "game/sound/SoundBase.h"
#include "store/street_sale/StreetSaleManager.h"
#include "store/street_sale/StreetSalePopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(StreetSaleIcon);

void StreetSaleIcon::Wake() {
    // Stays hidden until Init has found an active sale.
    Object().SetActive(false);
    StreetSales().RoundChanged.Add(this, &StreetSaleIcon::Init);
}

void StreetSaleIcon::Init() { Object().SetActive(StreetSales().IsSaleActive()); }

void StreetSaleIcon::OnTapped() {
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    StreetSalePopup::Open();
}

}  // namespace brisklane
