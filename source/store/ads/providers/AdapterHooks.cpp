/*
 * Registers two hooks that call the Facebook and SuperAwesome helpers through the mediation. Both
 * are given the player's data, but just the Facebook one reads it.
 */
#include "store/ads/library/AdapterHooks.h"

#include "sdk/AdMediation.h"
#include "store/ads/library/AdUserData.h"

namespace brisklane {

namespace {

// Limits how this network uses the data of players who haven't consented.
struct FacebookAdapterOnPreInit : IAdapterOnPreInit {
    void OnPreInit(const AdUserData& user) override {
        // The consent is inverted: a player who hasn't given it turns LDU on.
        AdMediation::Instance().CallNetwork("com.quvo.ads.FacebookAds.EnableLDUHelper", "EnableLDU",
                                            !user.ConsentGiven());
    }
};

struct SuperAwesomeAdapterOnPreInit : IAdapterOnPreInit {
    void OnPreInit(const AdUserData&) override {
        AdMediation::Instance().CallNetwork("com.quvo.ads.SuperAwesome.SettingsPatch", "Apply");
    }
};

using Hooks = DerivedTypes<IAdapterOnPreInit>;
// The array exists for its initializers, which add both hooks under their names while static
// objects are being built.
const bool joined[] = {Hooks::Add<FacebookAdapterOnPreInit>("Quvo.Ads.Facebook"),
                       Hooks::Add<SuperAwesomeAdapterOnPreInit>("Quvo.Ads.SuperAwesome")};

}  // namespace

}  // namespace brisklane
