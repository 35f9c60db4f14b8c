#pragma once

#include <functional>
#include <vector>

namespace brisklane {

// Stars that were won for a contest and that the backend has not confirmed yet. They stay on this device, also when the
// game is killed.
class UnpostedStars {
public:
    using Done = std::function<void(bool accepted)>;
    using Send = std::function<void(int stars, Done)>;

    // The key under which the preferences keep them.
    explicit UnpostedStars(const char* key) : key(key) {}

    int Count() const;
    void Add(int stars);
    void Clear();
    // Sends all of them; without any only when asked to. One post is under way at a time, or the same stars would
    // count twice: the next one waits for its answer.
    void Post(Send send, Done done, bool evenNone = false);

private:
    struct Request {
        Send send;
        Done done;
        bool evenNone;
    };
    void Answered(bool accepted);

    const char* key;
    bool isPosting = false;
    int underWay = 0;
    std::vector<Request> waiting;
};

}  // namespace brisklane
