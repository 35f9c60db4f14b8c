#pragma once

namespace brisklane {

// Sets a flag while a task is under way; also one that is thrown away before its end takes it back.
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
