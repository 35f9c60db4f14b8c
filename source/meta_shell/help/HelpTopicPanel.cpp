/*
 * Shows or hides the subtopics of one topic and, on opening, has the surrounding scroll view
 * reveal it.
 */
#include "meta_shell/help/HelpTopicPanel.h"

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/ScrollView.h"

namespace brisklane {

DESCRIBE_COMPONENT(HelpTopicPanel);

void HelpTopicPanel::OnToggle(bool open) {
    subtopics->SetActive(open);
    if (auto* list = Object().GetInParents<engine::ScrollView>(); list && open) list->Reveal(Object());
}

}  // namespace brisklane
