// Hooks for ad networks that need settings of their own before or after the mediation starts. Write a small class and
// register it in its own source file. It is created for each call:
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
