#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

// Shows one of several objects. Chooses at random whenever the scene is loaded, or a different one each day.
class ActivateOneOf : public engine::Component {
public:
    std::vector<engine::WeakRef<engine::SceneObject>> list;
    // If true, the objects take turns: one a day, in the order of the list.
    bool byDay = false;

    void Start() override;
    void AppPaused(bool paused) override;

private:
    void Show(std::size_t shown);
    void ShowForToday();
};
BOOST_DESCRIBE_STRUCT(ActivateOneOf, (engine::Component), (list, byDay))

DESCRIBE_COMPONENT(ActivateOneOf);

void ActivateOneOf::Start() {
    if (list.empty()) return;
    if (byDay) return ShowForToday();
    Show(static_cast<std::size_t>(Random::Effects().Range(0, static_cast<int>(list.size()))));
}

// The game may resume on another day.
void ActivateOneOf::AppPaused(bool paused) {
    if (!paused && byDay && !list.empty()) ShowForToday();
}

void ActivateOneOf::ShowForToday() {
    const auto today = std::chrono::floor<std::chrono::days>(Clock::LocalNow()).time_since_epoch().count();
    Show(static_cast<std::size_t>(today) % list.size());
}

void ActivateOneOf::Show(std::size_t shown) {
    for (std::size_t index = 0; index < list.size(); ++index) list[index]->SetActive(index == shown);
}

}  // namespace brisklane
