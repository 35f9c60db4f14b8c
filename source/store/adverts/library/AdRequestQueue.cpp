/*
 * Serves the requests of one unit in a single coroutine that runs until the deque is empty. Each
 * try starts a load where needed, then looks for an advert at intervals until the timeout.
 */
#include "store/adverts/library/AdRequestQueue.h"

#include "engine/core/Clock.h"
#include "store/adverts/library/AdReports.h"

namespace brisklane {

namespace {
constexpr double secondsBetweenLooks = 0.5;
}

void AdRequestQueue::Enqueue(AdRequest request) {
    waiting.push_back(std::move(request));
    // While Serve is running, even from within a callback, a new request only joins the deque; a
    // second loop would load at the same time.
    if (!isServing) Serve();
}

Task<> AdRequestQueue::Serve() {
    isServing = true;
    while (!waiting.empty()) {
        // Moved out before waiting, as Enqueue may change the deque meanwhile.
        AdRequest request = std::move(waiting.front());
        waiting.pop_front();
        const Task<bool> loading = Load(request.Timeout);
        const bool isReady = co_await loading;
        if (!isReady && request.Retries > 0) {
            --request.Retries;
            // Goes to the back, so other requests get their turn between two tries. With 2 retries
            // there are 3 tries before the callback hears false.
            waiting.push_back(std::move(request));
            continue;
        }
        Guarded("answer to an advert request", [&] { request.Callback(isReady); });
    }
    isServing = false;
}

// Rewarded ones are fetched by the mediation itself.
void AdRequestQueue::BeginLoad() {
    AdvertMediation& mediation = AdvertMediation::Instance();
    if (unit != AdUnitTypes::interstitial || mediation.IsAvailable(unit)) return;
    reports.OnLoadTriggered(unit);
    mediation.LoadInterstitial();
}

Task<bool> AdRequestQueue::Load(double timeout) {
    co_await Yield();
    Guarded("load of an advert", [this] { BeginLoad(); });
    const AdvertMediation& mediation = AdvertMediation::Instance();
    const double start = Clock::RealTime();
    while (!mediation.IsAvailable(unit)) {
        const Task<> pause = Delay(secondsBetweenLooks);
        co_await pause;
        // Checked after each pause, so a try can outlast its timeout by about one pause.
        if (Clock::RealTime() - start > timeout) co_return false;
    }
    co_return true;
}

}  // namespace brisklane
