/*
 * Opens the purchase sheet unless a phone sheet is already there, and passes the player's choice
 * back through a task.
 */
#include "sdk/PurchaseSheet.h"

#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"
#include "sdk/PhoneSheet.h"

namespace brisklane {

DESCRIBE_COMPONENT(PurchaseSheet);

Task<std::string> PurchaseSheet::Ask(PurchaseService::Product product) {
    const WeakRef<SceneObject> made = PhoneSheet::Instance() ? nullptr : CreateFromTemplate("phone/purchase");
    if (!made) return FinishedTask(std::string("cancelled"));
    PurchaseSheet& sheet = *made->Get<PurchaseSheet>();
    sheet.product->text = product.Id;
    sheet.price->text = product.PriceText;
    // The task comes from the sheet's own source, so it stays pending until Answer runs.
    return sheet.answer.GetTask();
}

void PurchaseSheet::Answer(std::string choice) {
    Object().Destroy();
    answer.SetResult(std::move(choice));
}

}  // namespace brisklane
