/*
 * Defines BakePictures with an empty body: it draws and writes nothing.
 */
#include "bake/PictureBaker.h"

void BakePictures(const std::filesystem::path&, const std::filesystem::path&) {}
