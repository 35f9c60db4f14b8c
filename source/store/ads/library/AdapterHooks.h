// Some advert networks want a setting of their own before or after the mediation starts. Each has a small class that
// joins in its own source file and is made anew for its call:
//
//     const bool joined = DerivedTypes<IAdapterOnPreInit>::Add<FacebookAdapterOnPreInit>("Quvo.Ads.Facebook");
#pragma once

#include "foundation/build/DerivedTypes.h"

namespace brisklane {

struct AdUserData;

struct IAdapterOnPreInit {
    virtual ~IAdapterOnPreInit() = default;
    virtual void OnPreInit(const AdUserData& user) = 0;
};

struct IAdapterOnPostInit {
    virtual ~IAdapterOnPostInit() = default;
    virtual void OnPostInit(const AdUserData& user) = 0;
};

}  // namespace brisklane
