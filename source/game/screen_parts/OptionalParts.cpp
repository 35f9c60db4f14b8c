#include <string>
#include <vector>

#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

// A place that other rooms fill: each of the templates that exists is made below its object, in their order. Writing a
// template of that name is all that it takes to stand there.
class OptionalParts : public Component {
public:
    std::vector<std::string> templates;
    // Shown only while none of them exists.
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
