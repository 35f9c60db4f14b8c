// The steps that find out who plays, and start the services that need to know it.
#pragma once

#include "startup/StartUpStep.h"

namespace brisklane {

class AuthBootstrapper : public StartUpStep {
    Task<> Run(std::stop_token stop) override;
};
// May ask which of two profiles counts.
class ProfileBootstrapper : public StartUpStep {
    Task<> Run(std::stop_token stop) override;
};

class AgeGateBootstrapper : public StartUpStep {};
class TermsConditionsBootstrapper : public StartUpStep {};
class GDPRBootstrapper : public StartUpStep {};

class AdsBootstrapper : public StartUpStep {
    Task<> Run(std::stop_token stop) override;
};
class AttributionBootstrapper : public StartUpStep {};
class CrossPromoBootstrapper : public StartUpStep {};
class HelpShiftSDKBootstrap : public StartUpStep {};

}  // namespace brisklane
