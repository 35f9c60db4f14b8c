#pragma once

#include "engine/core/Clock.h"
#include "engine/data/TemporaryFolder.h"

namespace brisklane {

// Where levels and documents are tried out: on driven time, with a data folder of its own. At its end
// nothing runs any more, and the wall clock is right again. The data folder is then for others to choose.
class Sandbox {
public:
    Sandbox();
    ~Sandbox();
    Sandbox(const Sandbox&) = delete;

private:
    const engine::TemporaryFolder data;
    const engine::Moment begun;
};

}  // namespace brisklane
