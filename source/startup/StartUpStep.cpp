/*
 * Logs and runs a start-up step, unless a restart has stopped it.
 */
#include "startup/StartUpStep.h"

#include <boost/core/demangle.hpp>

#include "engine/core/Log.h"

namespace brisklane {

Task<> StartUpStep::Execute(const IBootstrapContext& context) {
    ThrowIfCancelled(context.Token());
    const std::string name = boost::core::demangle(typeid(*this).name());
    // Cuts off the namespace: brisklane::AuthBootstrapper becomes AuthBootstrapper. A name without
    // a colon stays whole, because npos + 1 is 0.
    LogInfo("{} {}{}", name.substr(name.rfind(':') + 1), Clock::RealTime() - createdAt, LogSuffix());
    return Run(context.Token());
}

void StartUpStep::ThrowIfCancelled(const std::stop_token& stop) {
    if (stop.stop_requested()) throw TaskCanceledException();
}

}  // namespace brisklane
