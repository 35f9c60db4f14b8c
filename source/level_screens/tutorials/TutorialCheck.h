// Checks the tutorials of a document before it is published. Without this, the game would skip a step that has a
// mistake, and only players' logs would say why.
#pragma once

#include <algorithm>
#include <fmt/core.h>
#include <string>
#include <vector>

#include "engine/core/Exception.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

class LevelConfig;

// One function for each meaning that a text of a step can have. They throw a FormatException if the game can't use the
// text. `level` is `nullptr` on the home screens.
using TutorialTextCheck = void(const std::string& text, const LevelConfig* level);
TutorialTextCheck CheckPosition, CheckTextId, CheckSeconds, CheckFlag, CheckTool, CheckPopup, CheckButton;
TutorialTextCheck CheckCell, CheckTarget;  // a target is a cell, or things (see `TutorialSubject`)
// These texts may be empty. A subject is an object, cells or things.
TutorialTextCheck CheckMovement, CheckCells, CheckObject, CheckSubject;
inline void CheckNothing(const std::string& /*text*/, const LevelConfig* /*level*/) {}

// Tells the manager of tutorials how to run a type of steps.
template <class Type, class Step>
struct TutorialStepKind {
    Type type;
    Step& (*add)(engine::SceneObject& object);
    // For each text of the step, in their order.
    std::vector<TutorialTextCheck*> checks;
    std::size_t optionalTexts = 0;  // how many texts at the end may be missing

    template <class Component>
    static Step& Add(engine::SceneObject& object) {
        return object.Add<Component>();
    }
};

// Logs a warning for each step that the game would skip, or show without a part of it. `path` is the place of the
// tutorial in its document.
template <class Kinds, class Steps>
void CheckSteps(const Kinds& kinds, const Steps& steps, const std::string& path, const LevelConfig* level = nullptr) {
    for (std::size_t index = 0; index < steps.size(); ++index) {
        const auto warn = [&](const std::string& error) {
            engine::LogWarning("{}.StepsData[{}].{}", path, index, error);
        };
        const auto& step = steps[index];
        const auto kind = std::ranges::find_if(kinds, [&step](const auto& one) { return one.type == step.StepType; });
        if (kind == std::end(kinds)) {
            warn("StepType: the game skips steps of this type");
            continue;
        }
        if (step.Data.size() > kind->checks.size() || step.Data.size() + kind->optionalTexts < kind->checks.size())
            warn(fmt::format("Data: expected {} texts, not {}", kind->checks.size(), step.Data.size()));
        for (std::size_t text = 0; text < std::min(step.Data.size(), kind->checks.size()); ++text) {
            try {
                kind->checks[text](step.Data[text], level);
            } catch (const engine::FormatException& error) {
                warn(fmt::format("Data[{}]: {}", text, error.what()));
            }
        }
        if (step.DarkLayerOpacity < 0 || step.DarkLayerOpacity > 1)
            warn(fmt::format("DarkLayerOpacity: expected a number from 0 to 1, not {}", step.DarkLayerOpacity));
    }
}

}  // namespace brisklane
