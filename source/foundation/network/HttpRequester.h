#pragma once

#include <memory>
#include <stop_token>

#include "engine/data/HttpClient.h"
#include "foundation/logging/Log.h"
#include "foundation/network/NetworkException.h"

namespace brisklane {

// Sends requests to servers. If there is no reply, throws NetworkException. Cancelled requests are reported as
// timeouts. Main thread only.
class IHttpRequester {
public:
    virtual ~IHttpRequester() = default;
    virtual Task<HttpResponse> Request(HttpRequest request, std::stop_token stop = {}) = 0;
};

// Sends only a few requests at the same time. The others wait in a queue, and their timeout starts when they are sent.
class HttpRequester : public IHttpRequester {
public:
    struct Configuration {
        double Timeout = 5;  // seconds
        int Concurrency = 4;
    };

    explicit HttpRequester(Log log) : HttpRequester(std::move(log), nullptr, Configuration()) {}
    HttpRequester(Log log, Configuration configuration) : HttpRequester(std::move(log), nullptr, configuration) {}
    // Creates a client if `client` is `nullptr`.
    HttpRequester(Log log, std::shared_ptr<HttpClient> client, Configuration configuration = {5, 4});
    // Cancels the requests in the queue. Requests that have already been sent continue.
    ~HttpRequester() override;
    HttpRequester(const HttpRequester&) = delete;
    HttpRequester& operator=(const HttpRequester&) = delete;

    double Timeout() const;
    // Applies to requests that are started later.
    void SetTimeout(double seconds);

    Task<HttpResponse> Request(HttpRequest request, std::stop_token stop = {}) override;

private:
    struct State;
    static Task<HttpResponse> Exchange(std::shared_ptr<State> state, HttpRequest request, std::stop_token stop);
    std::shared_ptr<State> state;
};

void Bearer(HttpRequest& request, const std::string& token);
void SetJson(HttpRequest& request, std::string json);

template <class Serializer, class T>
void WriteJson(HttpRequest& request, const Serializer& serializer, const T& value) {
    SetJson(request, serializer.Serialize(value));
}
template <class T, class Deserializer>
T ReadJson(const HttpResponse& response, const Deserializer& deserializer) {
    return deserializer.template Deserialize<T>(response.Content);
}

}  // namespace brisklane
