#include "engine/data/HttpClient.h"

#include <algorithm>
#include <array>
#include <boost/algorithm/string/predicate.hpp>
#include <boost/algorithm/string/trim.hpp>
#include <curl/curl.h>
#include <map>
#include <memory>
#include <mutex>

#include "engine/core/BackgroundThreads.h"
#include "engine/core/Log.h"
#include "engine/data/GZip.h"
#include "engine/data/HostOverride.h"
#include "engine/device/Device.h"

namespace engine {

void HttpRequest::SetHeader(std::string_view name, std::string value) {
    std::erase_if(Headers, [name](const auto& header) { return boost::iequals(header.first, name); });
    Headers.emplace_back(name, std::move(value));
}

const std::string* HttpResponse::Header(std::string_view name) const {
    const auto found = std::find_if(Headers.rbegin(), Headers.rend(),
                                    [name](const auto& header) { return boost::iequals(header.first, name); });
    return found == Headers.rend() ? nullptr : &found->second;
}

std::string_view ToName(TransportStatus status) {
    static constexpr std::array<std::string_view, 7> names = {
        "NameResolutionFailure", "ConnectFailure", "ProxyNameResolutionFailure", "Timeout", "TrustFailure",
        "ReceiveFailure",        "UnknownError"};
    return names[static_cast<std::size_t>(status)];
}

namespace {

TransportStatus StatusOf(CURLcode code) {
    switch (code) {
        case CURLE_COULDNT_RESOLVE_HOST:
            return TransportStatus::NameResolutionFailure;
        case CURLE_COULDNT_RESOLVE_PROXY:
            return TransportStatus::ProxyNameResolutionFailure;
        case CURLE_COULDNT_CONNECT:
            return TransportStatus::ConnectFailure;
        case CURLE_OPERATION_TIMEDOUT:
            return TransportStatus::Timeout;
        case CURLE_PEER_FAILED_VERIFICATION:
        case CURLE_SSL_CACERT_BADFILE:
        case CURLE_SSL_ISSUER_ERROR:
            return TransportStatus::TrustFailure;
        case CURLE_GOT_NOTHING:
        case CURLE_PARTIAL_FILE:
        case CURLE_RECV_ERROR:
            return TransportStatus::ReceiveFailure;
        default:
            return TransportStatus::UnknownError;
    }
}

// Escapes spaces and bytes that an address can't contain. Leaves everything else as the caller wrote it.
std::string Escape(std::string_view address) {
    std::string escaped;
    for (const char character : address) {
        const auto byte = static_cast<unsigned char>(character);
        if (byte <= ' ' || byte >= 0x7f)
            escaped += fmt::format("%{:02X}", byte);
        else
            escaped += character;
    }
    return escaped;
}

void Check(const HttpRequest& request) {
    if (!boost::istarts_with(request.Uri, "http://") && !boost::istarts_with(request.Uri, "https://"))
        throw ArgumentException("expected an absolute http or https address, not \"" + request.Uri + "\"");
    const auto breaksLine = [](const std::string& text) {
        return text.find_first_of(std::string_view("\r\n\0", 3)) != text.npos;
    };
    if (request.Method.empty() || breaksLine(request.Method)) throw ArgumentException("a request needs a method");
    for (const auto& [name, value] : request.Headers)
        if (name.empty() || name.find(':') != name.npos || breaksLine(name) || breaksLine(value))
            throw ArgumentException("invalid header: " + name);
}

void WakeNetwork();

// In bytes, for all headers of a response together.
constexpr std::size_t maxHeaderBytes = 1 << 20;

// Requests that began with an older number are aborted.
std::atomic<int> generation = 0;

// A request in progress. Once it is posted, only the network thread uses it.
struct Exchange {
    TaskSource<HttpResponse> source;
    HttpRequest request;
    HttpResponse response;
    std::stop_token stop;
    // Informs the caller at once. The network thread closes the connection in its next round.
    std::stop_callback<std::function<void()>> onStop;
    MainQueue::OutsideWork mark;
    const int begun = generation;

    CURL* handle = nullptr;
    curl_slist* headers = nullptr;
    curl_slist* redirect = nullptr;
    std::string certificate = HostOverride::TrustedCertificates();
    char error[CURL_ERROR_SIZE] = "";
    std::size_t headerBytes = 0;
    std::exception_ptr failure;  // thrown while receiving the response

    Exchange(TaskSource<HttpResponse> source, HttpRequest request, std::stop_token stop)
        : source(source), request(std::move(request)), stop(stop), onStop(std::move(stop), [source] {
              source.SetCancelled();
              WakeNetwork();
          }) {
        if (const auto address = HostOverride::Find(this->request.Uri))
            redirect = curl_slist_append(nullptr, (HostOverride::HostOf(this->request.Uri) + "::" + *address).c_str());
        if (std::string secret = HostOverride::SecretFor(this->request.Uri); !secret.empty())
            this->request.SetHeader(HostOverride::secretHeader, std::move(secret));
    }
    ~Exchange() {
        if (handle) curl_easy_cleanup(handle);
        curl_slist_free_all(headers);
        curl_slist_free_all(redirect);
    }

    bool IsOver() const { return stop.stop_requested() || begun != generation; }

    template <class T>
    void Set(CURLoption option, T value) {
        if (const CURLcode code = curl_easy_setopt(handle, option, value); code != CURLE_OK)
            throw TransportException(TransportStatus::UnknownError, curl_easy_strerror(code));
    }

    void Prepare() {
        handle = curl_easy_init();
        if (!handle) throw TransportException(TransportStatus::UnknownError, "can't create a request handle");
        Set(CURLOPT_PRIVATE, this);
        Set(CURLOPT_ERRORBUFFER, error);
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_QUICK_EXIT, 1L);  // don't wait for name lookups of aborted requests
        // If the computer has slept or the network has changed, a connection may stay silent forever.
        Set(CURLOPT_CONNECTTIMEOUT, request.MaxSilence);
        Set(CURLOPT_LOW_SPEED_LIMIT, 1L);
        Set(CURLOPT_LOW_SPEED_TIME, request.MaxSilence);
        Set(CURLOPT_PROXY, "");
        Set(CURLOPT_HTTP_VERSION, static_cast<long>(CURL_HTTP_VERSION_1_1));  // later versions have no reason phrase
        Set(CURLOPT_PROTOCOLS_STR, "http,https");
        Set(CURLOPT_ACCEPT_ENCODING, "gzip");
        Set(CURLOPT_URL, Escape(request.Uri).c_str());
        Set(CURLOPT_PATH_AS_IS, 1L);
        Set(CURLOPT_SSL_VERIFYPEER, 1L);
        Set(CURLOPT_SSL_VERIFYHOST, 2L);
        // Change only the address. The certificate is still checked against the original host name.
        if (redirect) Set(CURLOPT_CONNECT_TO, redirect);
        if (!certificate.empty()) {
            // This replaces the system's certificate file. The system's folder of certificates is still used.
            curl_blob blob{certificate.data(), certificate.size(), CURL_BLOB_NOCOPY};
            Set(CURLOPT_CAINFO_BLOB, &blob);
        }
        PrepareMethod();
        PrepareHeaders();
        Set(CURLOPT_WRITEFUNCTION, &Taking<&Exchange::TakeContent>);
        Set(CURLOPT_WRITEDATA, this);
        Set(CURLOPT_HEADERFUNCTION, &Taking<&Exchange::TakeHeader>);
        Set(CURLOPT_HEADERDATA, this);
    }

    // The C library calls this, so no exception may leave it.
    template <void (Exchange::*take)(std::string_view)>
    static std::size_t Taking(char* bytes, std::size_t, std::size_t count, void* self) {
        auto& exchange = *static_cast<Exchange*>(self);
        try {
            (exchange.*take)({bytes, count});
            return count;
        } catch (...) {
            exchange.failure = std::current_exception();
            return CURL_WRITEFUNC_ERROR;
        }
    }

    void TakeContent(std::string_view bytes) {
        if (static_cast<std::int64_t>(response.Content.size() + bytes.size()) > request.MaxSize)
            throw TransportException(TransportStatus::ReceiveFailure,
                                     fmt::format("the response is longer than {} bytes", request.MaxSize));
        response.Content.append(bytes);
        if (request.Received) *request.Received += static_cast<std::int64_t>(bytes.size());
    }

    void PrepareMethod() {
        const bool reads = request.Method == "GET" || request.Method == "HEAD";
        if (reads && !request.Content) {
            Set(CURLOPT_FOLLOWLOCATION, 1L);
            Set(CURLOPT_MAXREDIRS, 10L);
            if (boost::istarts_with(request.Uri, "https")) Set(CURLOPT_REDIR_PROTOCOLS_STR, "https");
            if (request.Method == "HEAD") Set(CURLOPT_NOBODY, 1L);
            return;
        }
        if (request.Content || request.Method == "POST" || request.Method == "PUT") {
            const std::string_view content = request.Content ? std::string_view(*request.Content) : "";
            Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(content.size()));
            Set(CURLOPT_POSTFIELDS, content.data());
        }
        Set(CURLOPT_CUSTOMREQUEST, request.Method.c_str());
    }

    void PrepareHeaders() {
        const auto add = [this](const std::string& line) {
            curl_slist* longer = curl_slist_append(headers, line.c_str());
            if (longer) headers = longer;
        };
        // Remove headers that the library adds by default, unless the caller has set them.
        add("Expect:");
        const auto isType = [](const auto& header) { return boost::iequals(header.first, "Content-Type"); };
        if (std::none_of(request.Headers.begin(), request.Headers.end(), isType)) add("Content-Type:");
        // The library sends empty values only if they are written with a semicolon.
        for (const auto& [name, value] : request.Headers) add(value.empty() ? name + ";" : name + ": " + value);
        Set(CURLOPT_HTTPHEADER, headers);
    }

    void TakeHeader(std::string_view line) {
        if ((headerBytes += line.size()) > maxHeaderBytes)
            throw TransportException(TransportStatus::ReceiveFailure, "the response headers are too long");
        const std::string text = boost::trim_copy(std::string(line));
        if (text.starts_with("HTTP/")) {  // after a redirect, another response begins
            response = {};
            const std::size_t phrase = text.find(' ', text.find(' ') + 1);
            if (phrase != text.npos) response.ReasonPhrase = text.substr(phrase + 1);
        } else if (const std::size_t colon = text.find(':'); colon != text.npos) {
            response.Headers.emplace_back(text.substr(0, colon), boost::trim_copy(text.substr(colon + 1)));
        }
    }

    // Some proxies remove the header `Content-Encoding`, although the text is still compressed.
    void DecompressText() {
        const std::string* type = response.Header("Content-Type");
        const bool isText =
            type && (boost::istarts_with(*type, "application/json") || boost::istarts_with(*type, "text/"));
        if (!isText || response.Header("Content-Encoding") || !response.Content.starts_with("\x1f\x8b")) return;
        CatchAndLog("a compressed response", [this] {
            if (auto text = GZip::DecompressBytes(response.Content, static_cast<std::size_t>(request.MaxSize)))
                response.Content = std::move(*text);
        });
    }

    void Finish(CURLcode code) {
        if (code == CURLE_OK) {
            DecompressText();
            long status = 0;
            curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
            response.Status = static_cast<int>(status);
            source.SetResult(std::move(response));
        } else if (failure) {
            source.SetException(failure);
        } else {
            source.SetException(
                std::make_exception_ptr(TransportException(StatusOf(code), *error ? error : curl_easy_strerror(code))));
        }
    }
};

std::atomic<bool> started = false;

class Network {
public:
    Network() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi = curl_multi_init();
        if (!multi) throw TransportException(TransportStatus::UnknownError, "can't initialise the network library");
        if (!BackgroundThreads::Begin(BackgroundThreads::Network, [this](std::stop_token stop) { Run(stop); })) {
            curl_multi_cleanup(multi);
            throw TransportException(TransportStatus::UnknownError, "can't start the network thread");
        }
        started = true;
    }

    void Post(std::unique_ptr<Exchange> exchange) {
        {
            std::lock_guard guard(lock);
            posted.push_back(std::move(exchange));
        }
        Wake();
    }
    void Wake() { curl_multi_wakeup(multi); }

private:
    void Run(std::stop_token stop) {
        const std::stop_callback wakeAtEnd(stop, [this] { Wake(); });
        while (!stop.stop_requested()) {
            Begin();
            Abort([](const Exchange& exchange) { return exchange.IsOver(); });
            int count = 0;
            curl_multi_perform(multi, &count);
            while (const CURLMsg* message = curl_multi_info_read(multi, &count)) {
                if (message->msg != CURLMSG_DONE) continue;
                CURL* handle = message->easy_handle;
                const CURLcode code = message->data.result;  // removing the handle frees the message
                curl_multi_remove_handle(multi, handle);
                const auto exchange = std::move(running.extract(handle).mapped());
                exchange->Finish(code);
            }
            curl_multi_poll(multi, nullptr, 0, 1000, nullptr);
        }
        Abort([](const Exchange&) { return true; });
    }

    void Abort(bool (*isOver)(const Exchange&)) {
        std::erase_if(running, [&](const auto& entry) {
            if (!isOver(*entry.second)) return false;
            curl_multi_remove_handle(multi, entry.first);
            return true;
        });
    }

    void Begin() {
        std::vector<std::unique_ptr<Exchange>> fresh;
        {
            std::lock_guard guard(lock);
            fresh.swap(posted);
        }
        for (auto& exchange : fresh) {
            if (exchange->IsOver()) continue;
            try {
                exchange->Prepare();
                curl_multi_add_handle(multi, exchange->handle);
                running.emplace(exchange->handle, std::move(exchange));
            } catch (...) {
                exchange->source.SetException(std::current_exception());
            }
        }
    }

    CURLM* multi;
    std::mutex lock;
    std::vector<std::unique_ptr<Exchange>> posted;
    std::map<CURL*, std::unique_ptr<Exchange>> running;
};

Network& TheNetwork() {
    static Network& network = *new Network;
    return network;
}
void WakeNetwork() {
    if (started) TheNetwork().Wake();
}

Task<HttpResponse> Begin(HttpRequest request, std::stop_token stop) {
    const TaskSource<HttpResponse> source;
    try {
        Check(request);
        auto exchange = std::make_unique<Exchange>(source, std::move(request), std::move(stop));
        TheNetwork().Post(std::move(exchange));
    } catch (...) {
        source.SetException(std::current_exception());
    }
    return source.GetTask();
}

Task<HttpResponse> SendOverBadConnection(HttpRequest request, std::stop_token stop,
                                         HostOverride::Connection connection) {
    if (connection.offline) throw TransportException(TransportStatus::ConnectFailure, "there is no connection");
    HttpResponse response = AWAIT(Begin(std::move(request), stop));
    AWAIT(Delay(connection.delay, stop));
    co_return response;
}

}  // namespace

Task<HttpResponse> HttpClient::Send(HttpRequest request, std::stop_token stop) {
    HostOverride::Connection connection = HostOverride::ConnectionTo(request.Uri);
    if (Device::IsSimulatedOffline()) connection.offline = true;
    if (connection.offline || connection.delay > 0)
        return SendOverBadConnection(std::move(request), std::move(stop), connection);
    return Begin(std::move(request), std::move(stop));
}

void HttpClient::Clear() {
    ++generation;
    WakeNetwork();
}

}  // namespace engine
