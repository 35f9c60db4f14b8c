#pragma once

#include <functional>
#include <memory>
#include <vector>

namespace engine {

class Component;
class SceneObject;

// Places in a frame where the other parts of the engine do their work.
enum class FrameStep {
    Notices,   // news from outside, before anything else
    Input,     // pointer and keys, clicks reach controls
    Motion,    // tweens, clips, animators, figures, particles
    Canvases,  // follow the screen, before anything is laid out on them
    Layout,
    Draw,
};
inline constexpr std::size_t frameSteps = 6;

// Runs the frames and keeps everything that lives in them.
class World {
public:
    // One frame, `seconds` after the last.
    static void RunFrame(double seconds);

    // Called at its step in every frame, in the order of registration; until the world is cleared.
    static void OnFrameStep(FrameStep step, std::function<void()> work);

    // To every component that listens, hidden ones excepted.
    static void SendPaused(bool paused);
    static void SendFocused(bool focused);
    static void SendQuit();
    // The player leaves the game through its own interface; the program ends after the frame.
    static void AskToEnd();
    static bool IsEndAsked();

    // Destroys everything: scenes, kept objects, routines, delays. Steps stay registered.
    static void Clear();

private:
    friend class Component;
    friend class SceneObject;
    friend class Scenes;
    static void AddRunning(Component& component);
    static void AddStart(Component& component);
    static void CallLater(Component& component, double seconds, std::function<void()> call);
    static void Bury(std::unique_ptr<SceneObject> object);
    static void Bury(std::unique_ptr<Component> component);
    static void AfterFrame(std::function<void()> work);
};

}  // namespace engine
