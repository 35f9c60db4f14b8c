#include "bake/SoundBaker.h"

void BakeSounds(const std::filesystem::path&, const std::filesystem::path&) {}
