#include <vector>

#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Toggle.h"

namespace brisklane {

using namespace engine;

// Shows the page of the selected tab. Tabs and pages are in the same order.
class TabPages : public Component {
public:
    std::vector<WeakRef<Toggle>> tabs;
    std::vector<WeakRef<SceneObject>> pages;

    void Wake() override;
};
BOOST_DESCRIBE_STRUCT(TabPages, (Component), (tabs, pages))

DESCRIBE_COMPONENT(TabPages);

void TabPages::Wake() {
    for (std::size_t i = 0; i < tabs.size(); ++i) {
        pages[i]->SetActive(tabs[i]->IsOn());
        tabs[i]->changed.Add(WeakRef<WeakRefTarget>(this), [page = pages[i]](bool on) { page->SetActive(on); });
    }
}

}  // namespace brisklane
