#pragma once

#include <memory>
#include <stop_token>

#include "engine/data/HttpClient.h"
#include "foundation/logging/Log.h"
#include "foundation/network/NetworkException.h"

namespace brisklane {

// The way to every server. A request that gets no answer fails with a NetworkException; a cancelled one counts as timed
// out. Main thread.
class IHttpRequester {
public:
    virtual ~IHttpRequester() = default;
    virtual Task<HttpResponse> Request(HttpRequest request, std::stop_token stop = {}) = 0;
};

// Has a few requests under way at once; the others wait for their turn, and their time starts with it.
class HttpRequester : public IHttpRequester {
public:
    struct Configuration {
        double Timeout = 5;  // seconds
        int Concurrency = 4;
    };

    explicit HttpRequester(Log log) : HttpRequester(std::move(log), nullptr, Configuration()) {}
    HttpRequester(Log log, Configuration configuration) : HttpRequester(std::move(log), nullptr, configuration) {}
    // Without a client it makes its own.
    HttpRequester(Log log, std::shared_ptr<HttpClient> client, Configuration configuration = {5, 4});
    // Requests that still wait for their turn fail, as if cancelled; those under way go on.
    ~HttpRequester() override;
    HttpRequester(const HttpRequester&) = delete;
    HttpRequester& operator=(const HttpRequester&) = delete;

    double Timeout() const;
    // For requests that start from now on.
    void SetTimeout(double seconds);

    Task<HttpResponse> Request(HttpRequest request, std::stop_token stop = {}) override;

private:
    struct State;
    static Task<HttpResponse> Exchange(std::shared_ptr<State> state, HttpRequest request, std::stop_token stop);
    std::shared_ptr<State> state;
};

void Bearer(HttpRequest& request, const std::string& token);
void SetJson(HttpRequest& request, std::string json);

// The serializer answers a text for the value; the deserializer makes a T of a text.
template <class Serializer, class T>
void WriteJson(HttpRequest& request, const Serializer& serializer, const T& value) {
    SetJson(request, serializer.Serialize(value));
}
template <class T, class Deserializer>
T ReadJson(const HttpResponse& response, const Deserializer& deserializer) {
    return deserializer.template Deserialize<T>(response.Content);
}

}  // namespace brisklane
