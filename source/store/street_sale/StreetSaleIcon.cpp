#include "store/street_sale/StreetSaleIcon.h"

#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"
#include "game/sound/SoundBase.h"
#include "game/timers/CountDownTimer.h"
#include "store/street_sale/StreetSaleManager.h"
#include "store/street_sale/StreetSalePopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(StreetSaleIcon);

void StreetSaleIcon::Wake() { Object().SetActive(false); }

void StreetSaleIcon::Init() {
    StreetSaleManager& sale = StreetSaleManager::Instance();
    sale.CheckNewStreetSale();
    Object().SetActive(sale.IsSaleActive());
    if (!sale.IsSaleActive()) return;
    timer->AddListner([self = Ref(this)] {
        if (self) self->Init();
    });
    timer->SetPstTime(sale.EndTime());
}

void StreetSaleIcon::OnTapped() {
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    StreetSalePopup::Open();
}

}  // namespace brisklane
