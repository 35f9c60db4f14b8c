// Turns the sources under content/ into what the game loads: bake CONTENT OUTPUT
#include <cstdio>
#include <exception>

#include "bake/PictureBaker.h"
#include "bake/SoundBaker.h"

int main(int count, char** arguments) {
    if (count != 3) {
        std::fprintf(stderr, "usage: bake CONTENT OUTPUT\n");
        return 2;
    }
    try {
        BakePictures(arguments[1], arguments[2]);
        BakeSounds(arguments[1], arguments[2]);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "bake: %s\n", error.what());
        return 1;
    }
}
