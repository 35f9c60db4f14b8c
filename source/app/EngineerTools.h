#pragma once

#include <functional>
#include <span>
#include <string>

#include "engine/core/Task.h"
#include "engine/scene/SceneFile.h"
#include "game/popups/BasePopup.h"

namespace engine {
class Label;
}

namespace brisklane {

// What only an engineer needs: looks into the libraries below the game and turns their knobs. Each is a command of the
// remote hand; those that need no words are buttons of a page of the developer menu, too.
struct EngineerTool {
    const char* name;
    const char* usage;   // of what follows the name
    const char* says;    // in half a line, what it does
    const char* button;  // empty: for the remote hand only
    std::function<Task<std::string>(std::string rest)> run;
};
std::span<const EngineerTool> EngineerTools();

// The page.
class EngineerPopup : public BasePopup {
public:
    void Wake() override;
    void Start() override;

    Template button;
    Ref<SceneObject> buttons;
    Ref<Label> answer;

private:
    void Use(const EngineerTool& tool);
};
BOOST_DESCRIBE_STRUCT(EngineerPopup, (BasePopup), (button, buttons, answer))

}  // namespace brisklane
