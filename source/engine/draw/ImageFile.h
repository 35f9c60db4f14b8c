#pragma once

#include <filesystem>
#include <string_view>

#include "engine/draw/Pixels.h"

namespace engine {

// Reads a PNG or JPEG file's bytes; an empty picture (width 0) when they are neither, or larger than can be drawn.
Pixels DecodeImage(std::string_view bytes);

// Answers whether the file could be written.
bool WritePng(const Pixels& pixels, const std::filesystem::path& file);

}  // namespace engine
