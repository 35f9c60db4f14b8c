#pragma once

struct SDL_Window;
union SDL_Event;

namespace engine {

// Hands a window's event on to Input; events of other kinds are left alone.
void ReportInput(const SDL_Event& event);
// Tells the window's input method where somebody writes, if anybody does.
void FollowWriting(SDL_Window* window);

}  // namespace engine
