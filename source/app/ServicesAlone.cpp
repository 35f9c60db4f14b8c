#include "app/ServicesAlone.h"

#include <csignal>
#include <cstdio>

#include "engine/core/Exception.h"
#include "engine/data/DataFolder.h"
#include "engine/scene/ReadText.h"
#include "services/Services.h"

namespace brisklane {

using namespace engine;

void RunServicesAlone(const Options& options) {
    const std::size_t colon = options.services.rfind(':');
    if (colon == 0 || colon == std::string::npos) throw FormatException("--services wants HOST:PORT");
    if (options.data) DataFolder::SetRoot(*options.data);
    if (options.now) Clock::MoveWallClock(*options.now - Clock::UtcNow());

    sigset_t ends;  // the threads of the services inherit that they don't take them
    sigemptyset(&ends);
    sigaddset(&ends, SIGINT);
    sigaddset(&ends, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);

    const std::filesystem::path folder = DataFolder::Root() / "services";
    const services::Services services(folder, options.services.substr(0, colon),
                                      static_cast<int>(ReadNumber(options.services.substr(colon + 1))));
    std::printf("The services answer at %s; games trust them by %s\n", services.Address().c_str(),
                (folder / "services.pem").c_str());
    std::fflush(stdout);
    int signal = 0;
    sigwait(&ends, &signal);
}

}  // namespace brisklane
