#pragma once

namespace brisklane {

// Stars in the current gift box, and full boxes.
struct StarBoxProgress {
    int stars = 0;
    int boxes = 0;

    // Returns the progress before the last level, whose stars are already included in `now`.
    static StarBoxProgress Before(StarBoxProgress now, int levelStars, int boxSize);
    void AddStar(int boxSize);
    bool operator==(const StarBoxProgress&) const = default;
};

}  // namespace brisklane
