/*
 * Posts JSON and turns both an error status and an exception into the result `true`.
 */
#include "game/utilities/RestRequestManager.h"

#include "engine/data/HttpClient.h"
#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(RestRequestManager);

namespace {

std::string ToAscii(std::string_view text) {
    std::string ascii;
    for (const char byte : text) {
        const auto value = static_cast<unsigned char>(byte);
        // Bytes from 0x80 to 0xBF continue a UTF-8 character and are dropped, so "é", which has
        // two bytes, becomes one question mark.
        if (value < 0x80)
            ascii += byte;
        else if (value >= 0xC0)  // the first byte of a longer character
            ascii += '?';
    }
    return ascii;
}

}  // namespace

const HttpRequest* RestRequestManager::PostReqObj() {
    const RestRequestManager* manager = Instance().Get();
    return manager ? manager->postReqObj.get() : nullptr;
}

Task<bool> RestRequestManager::HttpPostReuest(std::string url, std::string jsonPayload) {
    // This local pointer keeps the request alive during the wait, even if another post replaces
    // `postReqObj`.
    const auto request = std::make_shared<const HttpRequest>(
        HttpRequest{"POST", std::move(url), {{"Content-Type", "application/json"}}, ToAscii(jsonPayload)});
    const WeakRef self = this;
    postReqObj = request;
    bool failed = true;
    try {
        const HttpResponse response = AWAIT(HttpClient().Send(*request));
        failed = response.Status >= 400;
    } catch (const Exception&) {
        // reported by the caller
    }
    // The manager may be gone after the wait, or may hold a newer request, which must stay.
    if (self && self->postReqObj == request) self->postReqObj.reset();
    co_return failed;
}

}  // namespace brisklane
