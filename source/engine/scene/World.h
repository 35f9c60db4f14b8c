#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/core/WeakRef.h"

namespace engine {

class Component;
class SceneObject;

// The steps of a frame in which other parts of the engine do their work.
enum class FrameStep {
    Notices,   // events from outside, before anything else
    Input,     // pointer and keys, clicks on controls
    Motion,    // tweens, clips, animators, skeletons, particles
    Canvases,  // adapt to the screen, before the layout
    Layout,
    Draw,
};
inline constexpr std::size_t frameStepCount = 6;

class World {
public:
    // Runs a frame, `seconds` after the last one. Its order: Notices, MainQueue, Start, FixedUpdate, Input, Update,
    // delayed calls, routines, Motion, LateUpdate, Canvases, Layout, Draw, and routines that wait for EndOfFrame.
    static void RunFrame(double seconds);

    // Calls the function in this step of every frame, after those that were added earlier.
    static void OnFrameStep(FrameStep step, std::function<void()> work);

    // Notify all components that are not hidden.
    static void SendPaused(bool paused);
    static void SendFocused(bool focused);
    static void SendQuit();
    // Call this when the player leaves the game through its own menu. The program ends after the current frame.
    static void RequestQuit();
    static bool IsQuitRequested();

    // Destroys all scenes, objects, routines and delays, and aborts all HTTP requests. Functions that were added by
    // OnFrameStep stay.
    static void Clear();

private:
    friend class Component;
    friend class SceneObject;
    friend class Scenes;
    static void AddRunning(Component& component);
    static void AddStart(Component& component);
    static void CallLater(Component& component, double seconds, std::function<void()> call);
    static void FreeAfterFrame(std::unique_ptr<WeakRefTarget> target);
    static void AfterFrame(std::function<void()> work);
};

}  // namespace engine
