/*
 * Looks up the game's store page in the settings and opens it. Both functions fetch the setting at
 * each call and keep nothing between calls.
 */
#include "meta_shell/dialogs/StorePage.h"

#include "engine/core/Records.h"
#include "engine/device/Device.h"
#include "foundation/Settings.h"
#include "sdk/Browser.h"
#include "sdk/MessageDialog.h"
#include "sdk/SystemDialog.h"

namespace brisklane {

namespace {

struct StorePageSettings {
    static constexpr const char* settingsId = "brisklane.store";

    std::string AppPage;  // the app's id is appended; if it is empty, a simulated store opens
};
BOOST_DESCRIBE_STRUCT(StorePageSettings, (), (AppPage))

}  // namespace

bool HasStorePage() { return Browser::Instance().Exists(Settings::Fetch<StorePageSettings>()->AppPage); }

void OpenStorePage() {
    const std::string page = Settings::Fetch<StorePageSettings>()->AppPage;
    // The id is appended as it is, so AppPage must end just where the id belongs: "page?id=" and
    // "app1" give "page?id=app1". Without an address, the simulated store appears only if there is
    // no SystemDialog; otherwise nothing opens.
    if (!page.empty())
        Browser::Instance().Open(page + Device::Facts().AppId);
    else if (!SystemDialog::Instance())
        MessageDialog::Show("APP STORE (SIMULATED)", "In a real store, you could rate Brisklane or update it here.",
                            "Close");
}

}  // namespace brisklane

RECORD_JSON(brisklane::StorePageSettings)
