#pragma once

#include <stop_token>
#include <utility>

namespace engine {

// Tells late answers whether they are still wanted. Whoever asks takes the token along, and looks at it first:
//
//     Client().GetMyTeam([this, wanted = loads.StopToken()](const auto& team) {
//         if (wanted.stop_requested()) return;
//
// Scenes::StopToken() is the same for what stands on screen.
class CancelScope {
public:
    std::stop_token StopToken() const { return source.get_token(); }
    // What was asked so far is not wanted any more; a new era begins.
    void End() { std::exchange(source, std::stop_source()).request_stop(); }

private:
    std::stop_source source;
};

}  // namespace engine
