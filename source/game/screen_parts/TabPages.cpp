#include "game/screen_parts/TabPages.h"

#include "engine/scene/Describe.h"
#include "engine/ui/Toggle.h"

namespace brisklane {

DESCRIBE_COMPONENT(TabPages);

void TabPages::Wake() {
    for (std::size_t i = 0; i < tabs.size(); ++i) {
        pages[i]->SetActive(tabs[i]->IsOn());
        tabs[i]->changed.Add(Ref<Referable>(this), [page = pages[i]](bool on) { page->SetActive(on); });
    }
}

}  // namespace brisklane
