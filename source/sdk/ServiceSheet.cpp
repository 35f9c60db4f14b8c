/*
 * Builds a sheet with one or two buttons from a template. The caller waits on a task, which Answer
 * completes after a button or the back key.
 */
#include "sdk/ServiceSheet.h"

#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"
#include "sdk/PhoneSheet.h"

namespace brisklane {

DESCRIBE_COMPONENT(ServiceSheet);

Task<bool> ServiceSheet::Ask(const std::string& heading, const std::string& text, const std::string& first,
                             const std::string& second) {
    // Throws before anything is created, so the sheet that is already open isn't touched.
    if (PhoneSheet::Instance()) throw InvalidOperationException("Another system dialog is open");
    ServiceSheet& sheet = *CreateFromTemplate("phone/service")->Get<ServiceSheet>();
    sheet.heading->text = heading;
    sheet.text->text = text;
    sheet.first->text = first;
    sheet.second->text = second;
    sheet.second->Object().Parent()->SetActive(!second.empty());
    return sheet.answer.GetTask();
}

void ServiceSheet::Back() {
    // An empty second text marks a sheet with one button, where back counts as the first button.
    if (second->text.empty()) Answer(true);
}

void ServiceSheet::Answer(bool isFirst) {
    Object().Destroy();
    answer.SetResult(isFirst);
}

}  // namespace brisklane
