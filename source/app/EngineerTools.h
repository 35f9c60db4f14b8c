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

// A tool for engineers. Each is a script command, and most are also buttons on a page of the developer menu.
struct EngineerTool {
    const char* name;
    const char* usage;        // arguments, such as "[MILLISECONDS]"
    const char* description;  // in the output of "help"
    const char* button;       // empty: no button; a text that ends with "…" asks for arguments first
    std::function<Task<std::string>(std::string rest)> run;
};
std::span<const EngineerTool> EngineerTools();

// Logs a warning for each settings file in the data folder that nothing reads, because its name is misspelt.
void WarnAboutUnknownSettingsFiles();

class EngineerPopup : public BasePopup {
public:
    void Wake() override;
    void Start() override;

    Template group, button;
    WeakRef<SceneObject> list;
    WeakRef<Label> answer;
    WeakRef<SliderWithText> delay;  // of each request, in milliseconds
    WeakRef<ODFolderInputPanel> words;

private:
    void Press(const EngineerTool& tool);
    void RunTool(const EngineerTool& tool, const std::string& given);

    std::map<std::string_view, std::string> lastArguments;  // by tool name
};
BOOST_DESCRIBE_STRUCT(EngineerPopup, (BasePopup), (group, button, list, answer, delay, words))

}  // namespace brisklane
