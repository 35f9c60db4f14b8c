#include "game/screen_parts/OptionalParts.h"

#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"

namespace brisklane {

DESCRIBE_COMPONENT(OptionalParts);

void OptionalParts::Wake() {
    bool isFilled = false;
    for (const std::string& name : templates)
        if (HasTemplate(name) && CreateFromTemplate(name, &Object())) isFilled = true;
    if (instead) instead->SetActive(!isFilled);
}

}  // namespace brisklane
