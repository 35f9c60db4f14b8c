#include "meta_shell/rewards/WaitingReward.h"

#include "game/popups/PopupManager.h"
#include "meta_shell/TopHudManager.h"

namespace brisklane {
namespace {

void UpdateCounters() {
    if (TopHudManager::Instance()) TopHudManager::Instance()->UpdateCounters();
}

}  // namespace

std::vector<std::weak_ptr<const WaitingReward::State>> WaitingReward::all;

WaitingReward::WaitingReward(const GrantedReward& reward) : state(std::make_shared<State>(State{reward})) {
    std::erase_if(all, [](const auto& one) { return one.expired(); });
    all.push_back(state);
    UpdateCounters();
}

void WaitingReward::Show() {
    if (state) state->isShown = true;
    UpdateCounters();
}

void WaitingReward::End() {
    if (state) state->reward = {};
}

int WaitingReward::Sum(RewardKind currency) {
    // Away from the hub no popup comes that waits there, and the player may spend what it would bring.
    const bool allCome = PopupManager::Instance() && PopupManager::Instance()->isAtHub;
    int sum = 0;
    for (const auto& one : all) {
        const auto state = one.lock();
        if (state && (allCome || state->isShown)) sum += state->reward.Of(currency).Amount;
    }
    return sum;
}

}  // namespace brisklane
