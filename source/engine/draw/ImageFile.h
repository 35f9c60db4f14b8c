#pragma once

#include <filesystem>
#include <string_view>

#include "engine/draw/Pixels.h"

namespace engine {

// Decodes a PNG or JPEG file. Returns an empty image (width 0) if the bytes are neither, or if the image is too large
// to draw.
Pixels DecodeImage(std::string_view bytes);

bool WritePng(const Pixels& pixels, const std::filesystem::path& file);

}  // namespace engine
