#pragma once

#include <boost/describe/enum.hpp>
#include <functional>
#include <optional>

#include "engine/core/Clock.h"
#include "engine/scene/SceneSingleton.h"
#include "game/IRefreshData.h"
#include "game/sessions/SessionData.h"

namespace brisklane {

using namespace engine;

BOOST_DEFINE_ENUM_CLASS(ePlayerAvgDailyPlaytime, VeryLow, Low, Medium, High)
BOOST_DEFINE_ENUM_CLASS(ePlayerAvgSessionLength, VeryLow, Low, Medium, High)

// Measures how long and how often the player plays on this device. After a break of 15 minutes, a new session starts.
class PlayerSession : public SceneSingleton<PlayerSession>, public IRefreshData {
public:
    // Creates the instance if it doesn't exist yet. Calls `cb` when a session has started.
    static void Init(std::function<void()> cb = {});

    ePlayerAvgDailyPlaytime AvgPlaytime() const { return avgPlaytime; }
    ePlayerAvgSessionLength AvgSessionLen() const { return avgSessionLen; }
    bool IsPaused() const { return paused; }
    void SetPaused(bool on);

    void OnRefreshData() override;
    void Start() override { StartSession(); }
    void AppPaused(bool on) override { SetPaused(on); }
    void AppFocused(bool focused) override { SetPaused(!focused); }
    void AppQuit() override { Pause(); }

private:
    void Initialize() override;
    void StartSession();
    SessionListData UpdateHistory() const;
    void ComputeAverages(const SessionListData& history);
    void Pause();
    void Resume();

    static std::function<void()> initCb;

    bool paused = false;
    UtcTime pauseTime;
    std::optional<SessionData> currentSession;
    ePlayerAvgDailyPlaytime avgPlaytime = ePlayerAvgDailyPlaytime::Medium;
    ePlayerAvgSessionLength avgSessionLen = ePlayerAvgSessionLength::Medium;
};
BOOST_DESCRIBE_STRUCT(PlayerSession, (Component), ())

}  // namespace brisklane
