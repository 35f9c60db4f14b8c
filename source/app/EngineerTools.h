#pragma once

#include <functional>
#include <map>
#include <span>
#include <string>
#include <string_view>

#include "engine/core/Task.h"
#include "engine/scene/SceneFile.h"
#include "game/popups/BasePopup.h"

namespace brisklane {

class ODFolderInputPanel;
class SliderWithText;

// What only an engineer needs: looks into the libraries below the game and turns their knobs. Each is a command of the
// remote hand and a button of a page of the developer menu.
struct EngineerTool {
    const char* name;
    const char* usage;   // of what follows the name
    const char* says;    // in half a line, what it does
    const char* button;  // empty: for the remote hand only; one that ends with "…" asks for words first
    std::function<Task<std::string>(std::string rest)> run;
};
std::span<const EngineerTool> EngineerTools();

class EngineerPopup : public BasePopup {
public:
    void Wake() override;
    void Start() override;

    Template group, button;
    WeakRef<SceneObject> list;
    WeakRef<Label> answer;
    WeakRef<SliderWithText> delay;  // of each request
    WeakRef<ODFolderInputPanel> words;

private:
    void Press(const EngineerTool& tool);
    void Use(const EngineerTool& tool, const std::string& given);

    std::map<std::string_view, std::string> lastWords;  // by the tool's name
};
BOOST_DESCRIBE_STRUCT(EngineerPopup, (BasePopup), (group, button, list, answer, delay, words))

}  // namespace brisklane
