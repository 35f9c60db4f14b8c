#pragma once

#include "startup/StartUpStep.h"

namespace brisklane {

// The last step: starts everything that depends on the other steps, and replaces the start-up scene with the home
// screen.
class LoadMenuBootstrapper : public StartUpStep {
    Task<> Run(std::stop_token stop) override;
};

}  // namespace brisklane
