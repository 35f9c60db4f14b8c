#pragma once

#include <filesystem>
#include <string>

#include "engine/core/Task.h"
#include "engine/draw/Sprite.h"

namespace engine {

class Image;
}

namespace brisklane {

// Images from the web. Each is downloaded once, and then stored in the data folder forever.
namespace ImageCache {

// Returns an empty sprite if the image can't be loaded. The next call tries again. Calls during a download wait for its
// result.
engine::Task<engine::Sprite> Load(const std::string& url);
// Like `Load`, but stores the image in this file.
engine::Task<engine::Sprite> Load(const std::string& url, const std::filesystem::path& file);

// Shows an image from the web as soon as it is loaded. Until then, `image` keeps its sprite, or stays hidden if it has
// none. Returns false if the image can't be loaded.
engine::Task<bool> LoadImage(engine::Image& image, const std::string& url);
engine::Task<bool> LoadImage(engine::Image& image, const std::string& url, const std::filesystem::path& file);

std::filesystem::path FileOf(const std::string& url);

}  // namespace ImageCache

}  // namespace brisklane
