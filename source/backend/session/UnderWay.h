#pragma once

namespace brisklane {

// Sets a flag while it exists. Use it in a coroutine to reset the flag even if the coroutine is destroyed early.
class UnderWay {
public:
    explicit UnderWay(bool& flag) : flag(flag) { flag = true; }
    ~UnderWay() { flag = false; }
    UnderWay(const UnderWay&) = delete;
    UnderWay& operator=(const UnderWay&) = delete;

private:
    bool& flag;
};

}  // namespace brisklane
