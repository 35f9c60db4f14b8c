// The steps that find out who the player is, and then start the libraries that need to know it.
#pragma once

#include "startup/StartUpStep.h"

namespace brisklane {

class AuthBootstrapper : public StartUpStep {
    Task<> Run(std::stop_token stop) override;
};
// May ask the player to choose between two profiles.
class ProfileBootstrapper : public StartUpStep {
    Task<> Run(std::stop_token stop) override;
};

// Asks for the player's age if it isn't known. Children are asked nothing else: the steps for terms and consent skip
// them.
class AgeGateBootstrapper : public StartUpStep {
    Task<> Run(std::stop_token stop) override;
    std::string LogSuffix() const override;
};
class TermsConditionsBootstrapper : public StartUpStep {
    Task<> Run(std::stop_token stop) override;
    std::string LogSuffix() const override;
};
class GDPRBootstrapper : public StartUpStep {
    Task<> Run(std::stop_token stop) override;
    std::string LogSuffix() const override;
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
