/*
 * Shows one mediation advert and turns its events into a single result. The handlers write into a
 * local Showing, and the coroutine sleeps until Closed or ShowFailed settles it.
 */
#include "store/adverts/library/PlayAdvert.h"

namespace brisklane {

namespace {

constexpr double secondsForLateReward = 2;

// Hears of one advert, as long as it lives.
struct Showing : Referable {
    bool wasSeen = false;
    bool isRewarded = false;
    TaskSource<> rewarded;
    TaskSource<bool> ended;  // whether it was shown at all
};

// The handlers hold a reference to the showing, which must therefore stay in place while they are
// subscribed. The logger is copied instead.
void Follow(Showing& showing, AdvertMediation::UnitEvents& events, const Log& logger) {
    events.Opened.Add(&showing, [&showing] { showing.wasSeen = true; });
    events.Rewarded.Add(&showing, [&showing] {
        showing.isRewarded = true;
        showing.rewarded.SetResult();
    });
    events.Closed.Add(&showing, [&showing] { showing.ended.SetResult(true); });
    events.ShowFailed.Add(&showing, [&showing, logger](const AdvertMediation::Failure& failure) {
        logger.ErrorFormat("Advert show failed with error {0}, {1}", failure.Code, failure.Description);
        showing.ended.SetResult(false);
    });
}

}  // namespace

Task<AdvertResult> PlayAdvert(AdUnitTypes unit, std::string placement, Log logger) {
    AdvertMediation& mediation = AdvertMediation::Instance();
    Showing showing;
    // Subscribed before Show, so an event raised inside that call is not missed.
    Follow(showing, mediation.Events(unit), logger);
    mediation.Show(unit, placement);
    const Task<bool> end = showing.ended.GetTask();
    const bool wasShown = co_await end;
    co_await Yield();  // out of the mediation's event
    if (!wasShown) co_return AdvertResult::Failed;
    if (unit == AdUnitTypes::interstitial) co_return AdvertResult::Watched;
    // The reward may come after the closing. It is awaited for up to two seconds, and the flag,
    // not the winner of the wait, decides below.
    if (!showing.isRewarded) {
        const std::vector<TaskBase> either{showing.rewarded.GetTask(), Delay(secondsForLateReward)};
        const Task<std::size_t> first = WhenAny(either);
        co_await first;
    }
    // A reward counts as Watched, an advert opened without one as Closed, and one that closed
    // without having opened as Failed.
    co_return showing.isRewarded ? AdvertResult::Watched
    : showing.wasSeen            ? AdvertResult::Closed
                                 : AdvertResult::Failed;
}

}  // namespace brisklane
