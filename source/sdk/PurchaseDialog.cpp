/*
 * Fills the purchase dialog from a template and gives the caller a task, which Answer completes
 * with the chosen reply.
 */
#include "sdk/PurchaseDialog.h"

#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"
#include "sdk/SystemDialog.h"

namespace brisklane {

DESCRIBE_COMPONENT(PurchaseDialog);

Task<std::string> PurchaseDialog::Show(PurchaseService::Product product) {
    const WeakRef<SceneObject> made = SystemDialog::Instance() ? nullptr : CreateFromTemplate("phone/purchase");
    // This task is already finished, so the caller gets its reply without waiting for the player.
    if (!made) return FinishedTask(std::string("cancelled"));
    PurchaseDialog& dialog = made->Need<PurchaseDialog>();
    dialog.product->text = product.Name;
    dialog.price->text = product.PriceText;
    return dialog.result.GetTask();
}

void PurchaseDialog::Answer(std::string choice) {
    Object().Destroy();
    result.SetResult(std::move(choice));
}

}  // namespace brisklane
