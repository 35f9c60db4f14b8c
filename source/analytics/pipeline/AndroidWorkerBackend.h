#pragma once

#include "analytics/pipeline/IBackend.h"
#include "foundation/logging/Log.h"
#include "sdk/AnalyticsBridge.h"

namespace brisklane {

// Sends chunks through the device's upload worker. Create it with std::make_shared.
class AndroidWorkerBackend : public IBackend, public std::enable_shared_from_this<AndroidWorkerBackend> {
public:
    struct Configuration {
        std::string BaseURL;  // without a slash at the end
        std::string UserAgent;
        std::string EventsStorageFolderPath;
        int MaximumNumberOfChunks = 0;
        float ConnectionTimeoutInSeconds = 60;
        bool DebugEnabled = false;
    };
    struct AndroidWorkerBackendException : Exception {
        using Exception::Exception;
    };

    AndroidWorkerBackend(Configuration configuration, Log log);
    Task<> Flush(std::shared_ptr<IChunkConsumer> consumer, std::stop_token stop) override;

private:
    AnalyticsBridge::Job JobFor(const char* operation) const;

    const Configuration configuration;
    const Log log;
};

}  // namespace brisklane
