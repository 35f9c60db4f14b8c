#pragma once

#include "startup/StartUpStep.h"

namespace brisklane {

// The last step: begins what needs all others, and puts the home screen in the start-up scene's place.
class LoadMenuBootstrapper : public StartUpStep {
    Task<> Run(std::stop_token stop) override;
};

}  // namespace brisklane
