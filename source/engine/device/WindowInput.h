#pragma once

struct SDL_Window;
union SDL_Event;

namespace engine {

// Passes the input events of a window on to Input, and ignores all others.
void ReportInput(const SDL_Event& event);
// Starts or stops text input, and tells the input method where the active text field is.
void UpdateTextInput(SDL_Window* window);

}  // namespace engine
