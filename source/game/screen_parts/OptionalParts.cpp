#include <string>
#include <vector>

#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

// An extension point for other modules. Creates an object from each template in the list that exists. To add something
// here, just create a template with one of these names.
class OptionalParts : public Component {
public:
    std::vector<std::string> templates;
    // Shown if none of the templates exist.
    WeakRef<SceneObject> instead;

    void Wake() override;
};
BOOST_DESCRIBE_STRUCT(OptionalParts, (Component), (templates, instead))

DESCRIBE_COMPONENT(OptionalParts);

void OptionalParts::Wake() {
    bool isFilled = false;
    for (const std::string& name : templates)
        if (HasTemplate(name) && CreateFromTemplate(name, &Object())) isFilled = true;
    if (instead) instead->SetActive(!isFilled);
}

}  // namespace brisklane
