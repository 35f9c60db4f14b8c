#pragma once

#include <deque>
#include <functional>

#include "engine/core/Task.h"
#include "sdk/AdvertMediation.h"

namespace brisklane {

using namespace engine;

class AdReports;

// Asks for an advert to be ready.
struct AdRequest {
    std::function<void(bool isReady)> Callback;
    int Retries = 0;
    double Timeout = 0;  // seconds, for each try
};

// Loads adverts of one kind for those who ask, one request after the other.
class AdRequestQueue {
public:
    AdRequestQueue(AdUnitTypes unit, AdReports& reports) : unit(unit), reports(reports) {}
    void Enqueue(AdRequest request);

private:
    Task<> Serve();
    void BeginLoad();
    Task<bool> Load(double timeout);

    const AdUnitTypes unit;
    AdReports& reports;
    std::deque<AdRequest> waiting;
    bool isServing = false;
};

}  // namespace brisklane
