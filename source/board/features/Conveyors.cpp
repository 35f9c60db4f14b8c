#include "board/features/Conveyors.h"

namespace brisklane {

void ConveyorManager::LoadConveyors() {}
void ConveyorManager::Create() {}
void ConveyorManager::OnMove() {}
bool ConveyorManager::IsStepPending() const { return false; }
Routine ConveyorManager::StepConveyors() { co_return; }

}  // namespace brisklane
