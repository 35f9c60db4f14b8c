#include "meta_shell/dialogs/StorePage.h"

#include "engine/core/Records.h"
#include "engine/device/Device.h"
#include "foundation/Settings.h"
#include "sdk/Browser.h"

namespace brisklane {

namespace {

struct StorePageSettings {
    static constexpr const char* settingsId = "brisklane.store";

    std::string AppPage = "https://store.brisklane.example/app?id=";  // the app's id is appended
};
BOOST_DESCRIBE_STRUCT(StorePageSettings, (), (AppPage))

}  // namespace

void OpenStorePage() {
    Browser::Instance().Open(Settings::Fetch<StorePageSettings>()->AppPage + Device::Facts().AppId);
}

}  // namespace brisklane

RECORD_JSON(brisklane::StorePageSettings)
