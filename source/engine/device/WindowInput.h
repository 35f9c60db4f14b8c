#pragma once

union SDL_Event;

namespace engine {

// Hands a window's event on to Input; events of other kinds are left alone.
void ReportInput(const SDL_Event& event);

}  // namespace engine
