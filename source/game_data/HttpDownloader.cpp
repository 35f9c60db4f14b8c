#include "game_data/HttpDownloader.h"

#include <fmt/core.h>

#include "foundation/network/StatusName.h"
#include "game_data/records/ClientManifest.h"
#include "game_data/records/PylonException.h"

namespace brisklane {
namespace {

// Don't escape the path, because the server expects exactly this one.
PylonAddress Address(const std::string& host, const std::string& path) {
    const std::string uri = "https://" + host + "/v1.0/" + path;
    return {uri, uri};
}

void ThrowUnlessSuccess(const HttpResponse& response, const std::string& shown) {
    if (response.IsSuccess()) return;
    const std::string failed = fmt::format("Failed downloading: {}, reason: {}", shown, response.ReasonPhrase);
    switch (response.Status) {
        case 403:
        case 404:
            throw NotfoundException(failed);
        case 502:
        case 503:
            throw OfflineException(failed);
        default:
            throw NetworkException(fmt::format("Failed downloading: {}, status: {} reason: {}", shown,
                                               StatusName(response.Status), response.ReasonPhrase));
    }
}

}  // namespace

PylonAddress PylonAddress::OfClientManifest(const std::string& host, const ClientIdentifier& client) {
    const auto path = [&client](const std::string& secret) {
        const std::string variant = client.IsVariant() ? client.Variant + "/" : "";
        return client.Game + "/" + client.Version + "/" + client.Platform + "/" + secret + "/" + variant +
               "manifest.json";
    };
    return {Address(host, path(client.Secret)).Uri, Address(host, path(secretMask)).Uri};
}

PylonAddress PylonAddress::OfGamedataManifest(const std::string& host, const std::string& game,
                                              const std::string& key) {
    return Address(host, game + "/" + key + "/manifest.json");
}

PylonAddress PylonAddress::OfGamedataObject(const std::string& host, const std::string& game, const std::string& set,
                                            const std::string& file) {
    return Address(host, game + "/" + set + "/" + file);
}

PylonAddress PylonAddress::OfGamedataReference(const std::string& host, const std::string& game,
                                               const std::string& reference) {
    return Address(host, game + "/" + reference);
}

Task<std::string> HttpDownloader::Download(PylonAddress address, std::stop_token stop) const {
    try {
        HttpResponse response = AWAIT(requester->Request(
            {.Uri = address.Uri, .MaxSize = HttpRequest::maxDownloadSize, .ShownUri = address.Shown}, stop));
        ThrowUnlessSuccess(response, address.Shown);
        co_return std::move(response.Content);
    } catch (const NetworkException& error) {
        // The requester reports cancelled requests as timeouts.
        if (stop.stop_requested()) throw TaskCanceledException();
        log.ErrorFormat("Failed downloading: {}, type: {}, message: {}", address.Shown,
                        TypeName(std::current_exception()), error.what());
        throw;
    }
}

}  // namespace brisklane
