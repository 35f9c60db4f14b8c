#pragma once

#include "engine/core/Json.h"
#include "store/ads/library/BaseService.h"

namespace brisklane {

struct NativeServiceResponse : BaseServiceResponse {
    std::string error;
};

template <class Response>
struct NativeServiceRequest : BaseServiceRequest<Response> {
    using Receiver = std::function<void(const std::string& json)>;
    // Sends the request to the native part of the app, which replies on the main thread.
    std::function<void(Receiver OnActionComplete)> Execute;
};

// Sends requests to a native plug-in of the app, which replies with JSON. `Response` must be a described struct that
// derives from `NativeServiceResponse`. A reply without a status counts as a timeout.
template <class Response>
class NativeBridgeService : public BaseService<NativeServiceRequest<Response>, Response> {
protected:
    using Request = NativeServiceRequest<Response>;

    void OnStartRequest(const Request& request) override {
        lastResponse.reset();
        const int current = ++requestId;
        request.Execute([this, current](const std::string& json) {
            if (current == requestId) Receive(json);  // ignore late replies
        });
    }
    bool IsRequestCompleted(const Request&) override { return lastResponse.has_value(); }
    Response GenerateNewResponse(ResponseStatus status) override {
        ++requestId;
        return lastResponse ? *lastResponse : BaseService<Request, Response>::GenerateNewResponse(status);
    }

private:
    void Receive(const std::string& json) {
        constexpr const char* parseError = "Could not parse result";
        try {
            lastResponse = FromJson<Response>(json);
        } catch (const JsonError& error) {
            LogError("NativeBridgeService OnReceivedResponseFromBridge exception: {} {}", parseError, error.what());
            lastResponse.emplace();
            lastResponse->Status = ResponseStatus::Cancel;
            lastResponse->error = parseError;
        }
    }

    std::optional<Response> lastResponse;
    int requestId = 0;
};

}  // namespace brisklane
