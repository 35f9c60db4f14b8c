#include "engine/core/Guid.h"

#include <boost/uuid/random_generator.hpp>
#include <boost/uuid/uuid_io.hpp>

namespace engine {

std::string NewGuid() {
    thread_local boost::uuids::random_generator_mt19937 random;
    return to_string(random());
}

}  // namespace engine
