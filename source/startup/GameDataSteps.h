// The steps that bring the game's data up to date.
#pragma once

#include "startup/StartUpStep.h"

namespace brisklane {

// Waits for the app platform, but not for long: without it there are no experiments.
class FirebaseBootstrapper : public StartUpStep {
    Task<> Run(std::stop_token stop) override;
};
class RemoteConfigBootstrapper : public StartUpStep {
    Task<> Run(std::stop_token stop) override;
};
class PylonInitBootstrapper : public StartUpStep {
    Task<> Run(std::stop_token stop) override;
};
class ConfigUpdateLoadBootstrapper : public StartUpStep {
    Task<> Run(std::stop_token stop) override;
};

class LoadLevelsBundleBootstrapper : public StartUpStep {
    Task<> Run(std::stop_token stop) override;
};
class LoadStagesBundleBootstrapper : public StartUpStep {
    Task<> Run(std::stop_token stop) override;
};

// Lets the player in only with the content of the later areas, once one of them is reached.
class AddressableBootstrapper : public StartUpStep {
    Task<> Run(std::stop_token stop) override;
    std::string Facts() const override;
};

}  // namespace brisklane
