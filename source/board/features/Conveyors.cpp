#include "board/features/Conveyors.h"

namespace brisklane {

void ConveyorManager::LoadConveyors() {}
void ConveyorManager::CreatePictures() {}
void ConveyorManager::OnMove() {}
bool ConveyorManager::IsStepPending() const { return false; }
Routine ConveyorManager::StepConveyors() { co_return; }

}  // namespace brisklane
