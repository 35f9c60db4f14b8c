#include "startup/StartUpStep.h"

#include <boost/core/demangle.hpp>

#include "engine/core/Log.h"

namespace brisklane {

Task<> StartUpStep::Execute(const IBootstrapContext& context) {
    if (context.Token().stop_requested()) throw TaskCanceledException();
    const std::string name = boost::core::demangle(typeid(*this).name());
    LogInfo("{} {}{}", name.substr(name.rfind(':') + 1), Clock::RealTime() - made, Facts());
    return Run(context.Token());
}

}  // namespace brisklane
