#include "store/adverts/library/AdapterHooks.h"

#include "sdk/AdvertMediation.h"
#include "store/adverts/library/AdUserData.h"

namespace brisklane {

namespace {

// This network uses less of what it knows of a player who has not consented.
struct FacebookAdapterOnPreInit : IAdapterOnPreInit {
    void OnPreInit(const AdUserData& user) override {
        AdvertMediation::Instance().CallNetwork("com.quvo.ads.FacebookAds.EnableLDUHelper", "EnableLDU",
                                                !user.ConsentGiven());
    }
};

struct SuperAwesomeAdapterOnPreInit : IAdapterOnPreInit {
    void OnPreInit(const AdUserData&) override {
        AdvertMediation::Instance().CallNetwork("com.quvo.ads.SuperAwesome.SettingsPatch", "Apply");
    }
};

using Hooks = DerivedTypes<IAdapterOnPreInit>;
const bool joined[] = {Hooks::Add<FacebookAdapterOnPreInit>("Quvo.Ads.Facebook"),
                       Hooks::Add<SuperAwesomeAdapterOnPreInit>("Quvo.Ads.SuperAwesome")};

}  // namespace

}  // namespace brisklane
