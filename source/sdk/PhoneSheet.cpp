#include "sdk/PhoneSheet.h"

#include "engine/device/Input.h"
#include "engine/scene/Describe.h"
#include "engine/scene/World.h"

namespace brisklane {

DESCRIBE_COMPONENT(PhoneSheet);

namespace {

void ReadBackKey() {
    const Ref<PhoneSheet> sheet = PhoneSheet::Instance();
    if (sheet && Input::ClaimBackPressed()) sheet->back.Call(sheet->Object());
}

}  // namespace

void PhoneSheet::Initialize() {
    // As part of the input, so that no popup below hears the key first.
    [[maybe_unused]] static const bool reads = (World::AtStep(FrameStep::Input, ReadBackKey), true);
}

}  // namespace brisklane
