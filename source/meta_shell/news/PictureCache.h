#pragma once

#include <filesystem>
#include <string>

#include "engine/core/Task.h"
#include "engine/draw/Sprite.h"

namespace engine {

class Image;
}

namespace brisklane {

// Pictures from the web. Each is fetched once and then kept as a file of the data folder, for good.
namespace PictureCache {

// None when it can't be had now: the next call tries again. Who asks meanwhile waits for the same answer.
engine::Task<engine::Sprite> Load(const std::string& url);
// The same for a picture that has a file of its own.
engine::Task<engine::Sprite> Load(const std::string& url, const std::filesystem::path& file);

// Shows it on the image as soon as it is there; until then, and without one, the image stays as it is, or unseen if it
// has no picture. Answers whether there is one.
engine::Task<bool> LoadImage(engine::Image& image, const std::string& url);
engine::Task<bool> LoadImage(engine::Image& image, const std::string& url, const std::filesystem::path& file);

std::filesystem::path FileOf(const std::string& url);

}  // namespace PictureCache

}  // namespace brisklane
