#pragma once

#include <stop_token>
#include <utility>

namespace engine {

// Cancels callbacks that are out of date. Capture the token when you send a request, and check it in the callback:
//
//     Client().GetMyTeam([this, wanted = loads.StopToken()](const auto& team) {
//         if (wanted.stop_requested()) return;
//
// To cancel callbacks when the scene changes, use Scenes::StopToken() instead.
class CancelScope {
public:
    std::stop_token StopToken() const { return source.get_token(); }
    // Cancels all tokens given out so far.
    void End() { std::exchange(source, std::stop_source()).request_stop(); }

private:
    std::stop_source source;
};

}  // namespace engine
