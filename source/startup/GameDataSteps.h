#pragma once

#include "startup/StartUpStep.h"

namespace brisklane {

// Waits a few seconds for the app platform. Without it, the player doesn't take part in experiments.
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

// Downloads the content of the later areas. Only a player who has reached one of them must wait for it.
class AddressableBootstrapper : public StartUpStep {
    Task<> Run(std::stop_token stop) override;
    std::string LogSuffix() const override;
};

}  // namespace brisklane
