#pragma once

namespace brisklane {

// Stars towards the next box, and full boxes.
struct StarBoxProgress {
    int stars = 0;
    int boxes = 0;

    // As it was before the last level, which is part of `now`.
    static StarBoxProgress Before(StarBoxProgress now, int levelStars, int boxSize);
    void AddStar(int boxSize);
    bool operator==(const StarBoxProgress&) const = default;
};

}  // namespace brisklane
