#pragma once

#include "services/world/World.h"

namespace services {

// Who has won the most stars: in the world, in a country, as a team.
class Boards {
public:
    Boards(Store& store, Router& router, World& world);

    static constexpr const char* anybody = "1";
    // The best of all players that the condition of the query lets in; all of them for -1.
    Value::List Rows(const std::string& condition, std::vector<Value> values, int most) const;

private:
    Answer Post(const Request& request);
    // The best, and the own rank among all.
    Answer Players(const Request& request, const std::string& condition, const std::vector<Value>& values) const;
    Value::List Teams() const;

    Store& store;
};

}  // namespace services
