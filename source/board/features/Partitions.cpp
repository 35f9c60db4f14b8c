#include "board/features/Partitions.h"

namespace brisklane {

// Walls stand for ever.
void PartitionManager::LoadPartitionSets() {}
void PartitionManager::CreatePictures() {}
void PartitionManager::BreakPartition(Square*, Square*) {}
void PartitionManager::ClearLastHits(const Square&) {}

}  // namespace brisklane
