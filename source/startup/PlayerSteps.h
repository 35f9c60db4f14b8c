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

// These three ask who has not answered yet; children are asked for their age alone.
class AgeGateBootstrapper : public StartUpStep {
    Task<> Run(std::stop_token stop) override;
    std::string Facts() const override;
};
class TermsConditionsBootstrapper : public StartUpStep {
    Task<> Run(std::stop_token stop) override;
    std::string Facts() const override;
};
class GDPRBootstrapper : public StartUpStep {
    Task<> Run(std::stop_token stop) override;
    std::string Facts() const override;
};

class AdsBootstrapper : public StartUpStep {
    Task<> Run(std::stop_token stop) override;
};
class AttributionBootstrapper : public StartUpStep {
    Task<> Run(std::stop_token stop) override;
};
class CrossPromoBootstrapper : public StartUpStep {
    Task<> Run(std::stop_token stop) override;
};
class HelpShiftSDKBootstrap : public StartUpStep {
    Task<> Run(std::stop_token stop) override;
};

}  // namespace brisklane
