// The reports of Bootstrapper about a start-up. All functions are called on the main thread.
#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <cstdint>
#include <exception>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Json.h"

namespace brisklane {

using namespace engine;

enum class BootstrapState { Pending, Completed, Failed };
BOOST_DESCRIBE_ENUM(BootstrapState, Pending, Completed, Failed)

// --- during the start-up

struct BootstrapProgress {
    float TotalProgress;  // 0 to 1, like StageProgress
    std::string StageID;  // the parent of the step that has finished
    float StageProgress;
};

struct BootstrapFailure {
    std::string StageID;
    std::string ItemID;
    std::exception_ptr Exception;
};

class IBootstrapWatcher {
public:
    virtual ~IBootstrapWatcher() = default;
    virtual void OnBootstrapProgress(const BootstrapProgress& progress) = 0;
    virtual void OnBootstrapFailure(const BootstrapFailure& failure) = 0;
};

// --- for analytics

struct BootstrapStepAnalyticsData {
    std::string Id;  // the id of the root
    // The parent of the step. Only one of the two is set.
    std::optional<std::string> Sequence;
    std::optional<std::string> Stage;
    std::string Item;
    std::string Status;       // the name of a BootstrapState
    std::int32_t TimeMS = 0;  // includes waiting for the player
    // The time since the app was started, without waiting for the player. 0 if the step itself waits for the player.
    std::int32_t TotalTimeMS = 0;
    std::int32_t OrderId = 0;

    static constexpr JsonKey jsonKeys[] = {{"Id", "id"},
                                           {"Sequence", "seq"},
                                           {"Stage", "stage"},
                                           {"Item", "item"},
                                           {"Status", "status"},
                                           {"TimeMS", "time_ms"},
                                           {"TotalTimeMS", "total_time_ms"},
                                           {"OrderId", "oid"}};
};
BOOST_DESCRIBE_STRUCT(BootstrapStepAnalyticsData, (), (Id, Sequence, Stage, Item, Status, TimeMS, TotalTimeMS, OrderId))

class IBootstrapAnalytics {
public:
    virtual ~IBootstrapAnalytics() = default;
    virtual void ReportBootstrapStarted(const std::string& rootId, std::int32_t timeMsSinceStartup) = 0;
    virtual void ReportBootstrapStep(const BootstrapStepAnalyticsData& step) = 0;
    // `errorMessage` is empty on success.
    virtual void ReportBootstrapEnd(const std::string& rootId, std::int32_t totalTimeMsWithStartup,
                                    const std::string& errorMessage) = 0;
};

// --- after the start-up

struct BootstrapItemReport {
    std::string ID;
    BootstrapState State;
    Ticks Elapsed;
    Ticks ElapsedWithoutUserInput;
    Ticks TotalTimeWithoutUserInput;  // from the beginning of the start-up to the end of this step
};

struct BootstrapReport;
using IBootstrapReport = std::variant<BootstrapItemReport, BootstrapReport>;

struct BootstrapReport {
    std::string ID;
    bool IsParallel;
    BootstrapState State;
    Ticks Elapsed;
    Ticks ElapsedStages{};  // sum over the direct children
    Ticks ElapsedItems{};   // sum over all steps below
    Ticks ElapsedWithoutUserInput;
    Ticks TotalTimeWithoutUserInput;
    std::vector<IBootstrapReport> Stages;
};

class IBootstrapReporter {
public:
    virtual ~IBootstrapReporter() = default;
    virtual void OnBootstrapReport(const BootstrapReport& report) = 0;
};

}  // namespace brisklane
